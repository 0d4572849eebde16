import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { EmptyView, Header, PageContainer, QueryView, useQuery } from '#/components';
import type { Applied, AssessTemplateSystem } from '#/domain/assessment';
import { t } from '#/i18n/t';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { ReviewCourse } from './ReviewCourse';

const title = t('home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderHeader.title');

/** Not everybody who finds the way here may review. They read why: asking again would not help them. */
async function loadTemplate(applied: Applied): Promise<Answer<{ template?: AssessTemplateSystem; refusal?: string }>> {
  const answer = await QMApi.getCourseAssessActivityDetail(applied);
  if (!answer) return;
  return { success: true, data: answer.success ? { template: answer.data } : { refusal: answer.message } };
}

/** Scores a course. Without the criteria there is nothing that could be sent. */
export default function ReviewCoursePage({ route }: NativeStackScreenProps<Routes, 'reviewCourse'>) {
  const { siteId, batchId } = route.params;
  const { data, ...answer } = useQuery(loadTemplate, { siteId, batchId }, { once: true });
  return (
    <PageContainer>
      <Header title={title} />
      {data?.template && <ReviewCourse template={data.template} applied={{ siteId, batchId }} />}
      {data?.refusal !== undefined && <EmptyView title={data.refusal || '没有权限'} />}
      {!data && <QueryView {...answer} />}
    </PageContainer>
  );
}
