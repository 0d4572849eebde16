/*
 * Loads the state of one course in one review batch and shows it as a summary above a timeline,
 * with a button that leads to scoring. The query answer decides the body: once there is data, both
 * cards get the same object, and until then the other fields of the answer feed QueryView. The
 * button depends on the store instead, and is left out in a supervision space.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { BarButton, BottomBar, Header, PageContainer, QueryView, useQuery } from '#/components';
import { isReviewOver } from '#/domain/assessment';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { ReviewSteps } from './ReviewSteps';
import { ReviewSummary } from './ReviewSummary';

/**
 * Prefix of the translation keys on this page, so that the toast, for example, is found at
 * onToReview.toast below it.
 */
const texts = 'home:renderContent.ReviewSpace.sub_page.courseReviewDetail';

/** The progress of a course's application in a review batch. */
export default function ReviewDetailPage({ route }: NativeStackScreenProps<Routes, 'reviewDetail'>) {
  const { siteId, batchId, activityName } = route.params;
  const { data, ...answer } = useQuery(QMApi.getCourseAssessBatchSiteApplyBatchInfo, { siteId, batchId });
  const isSupervisor = useSelector(({ home }: RootState) => home.selectSpace.type === 'supervision');
  const openReview = () => {
    // If the review is over, the user stays here with a toast. Before data has arrived this can't
    // be judged, so the form opens then.
    if (data && isReviewOver(data)) return toast_info(t(`${texts}.onToReview.toast`));
    push('reviewCourse', { batchId, siteId, title: t(`${texts}.onToReview.title`, { name: activityName }) });
  };
  return (
    <PageContainer>
      <Header title={activityName} />
      {data ? (
        <ScrollView contentContainerStyle={styles.page}>
          <ReviewSummary info={data} />
          <ReviewSteps info={data} />
        </ScrollView>
      ) : (
        <QueryView {...answer} />
      )}
      {!isSupervisor && (
        <BottomBar>
          <BarButton text={t(`${texts}.renderBottom.text`)} onPress={openReview} />
        </BottomBar>
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { gap: sizes.ListWarpInColumnDistance, padding: sizes.WarpRowDistance },
});
