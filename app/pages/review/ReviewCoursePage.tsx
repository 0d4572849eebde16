import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { AnswerView, Header, PageContainer, useAnswer } from '#/components';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { ReviewCourse } from './ReviewCourse';

const title = t('home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderHeader.title');

/** Scores a course. Without the criteria there is nothing that could be sent. */
export default function ReviewCoursePage({ route }: NativeStackScreenProps<Routes, 'reviewCourse'>) {
  const { siteId, batchId } = route.params;
  const { data, ...answer } = useAnswer(QMApi.getCourseAssessActivityDetail, { siteId, batchId });
  return (
    <PageContainer>
      <Header title={title} />
      {data ? <ReviewCourse template={data} applied={{ siteId, batchId }} /> : <AnswerView {...answer} />}
    </PageContainer>
  );
}
