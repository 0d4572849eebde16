/*
 * Loads the scoring template for a course within a batch and then shows one of three things: the
 * score sheet, the reason for a refusal, or the state of the query.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { EmptyView, Header, PageContainer, QueryView, useQuery } from '#/components';
import type { AssessTemplateSystem, BatchCourse } from '#/domain/assessment';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import type { Routes } from '#/session/routes';
import { ReviewCourse } from './ReviewCourse';

const title = t('home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderHeader.title');

/** Only reviewers may score a course. A refusal counts as loaded, so that its reason shows instead of a retry button. */
async function loadTemplate(
  batchCourse: BatchCourse,
): Promise<ApiResponse<{ template?: AssessTemplateSystem; refusal?: string }>> {
  const answer = await QMApi.getCourseAssessActivityDetail(batchCourse);
  // No answer at all stays undefined, so data remains empty and the query view is shown.
  if (!answer) return;
  // The message of a refusal may be empty. The page therefore compares it with undefined and falls
  // back to 没有权限, where a plain truth check would show nothing.
  return { success: true, data: answer.success ? { template: answer.data } : { refusal: answer.message } };
}

/** Scores a course, once its criteria have loaded. */
export default function ReviewCoursePage({ route }: NativeStackScreenProps<Routes, 'reviewCourse'>) {
  const { siteId, batchId } = route.params;
  // The rest of the query's state goes to QueryView as it is.
  const { data, ...answer } = useQuery(loadTemplate, { siteId, batchId }, { once: true });
  return (
    <PageContainer>
      <Header title={title} />
      {data?.template && <ReviewCourse template={data.template} batchCourse={{ siteId, batchId }} />}
      {data?.refusal !== undefined && <EmptyView title={data.refusal || '没有权限'} />}
      {!data && <QueryView {...answer} />}
    </PageContainer>
  );
}
