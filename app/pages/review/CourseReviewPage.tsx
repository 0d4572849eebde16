/*
 * Lists the reviews of a course, latest first, and opens the details of the one pressed. Teachers
 * also get a button that opens the application form. This page owns the form's state and sends the
 * application, while the modal displays the one and triggers the other.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { BarButton, BottomBar, Header, PageContainer, PagedList, Row, Title, useQuery } from '#/components';
import type { AssessApplication } from '#/domain/assessment';
import { latestFirst } from '#/domain/order';
import { STUDENT } from '#/domain/roles';
import { course_apply_champion_point } from '#/domain/trackingPoints';
import { toast_success } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { ApplyReviewModal, useApplication } from './ApplyReviewModal';

/** The reviews in which a course takes part. Its teachers can apply for others. */
export default function CourseReviewPage({ route }: NativeStackScreenProps<Routes, 'courseReview'>) {
  const { item: course } = route.params;
  const { id, site_id: siteId = '' } = course;
  // A space without a type counts as a teaching space.
  const space = useSelector(({ home }: RootState) => home.selectSpace.type ?? 'teaching');
  const role = useSelector(userRoleSelector);
  // Both conditions are needed: the space has to be a teaching space, and the user must not be a
  // student in it.
  const mayApply = space === 'teaching' && role !== STUDENT;
  const reviews = useQuery(QMApi.getCourseAssessBatchInfoListBySiteId, { siteId });
  // Sorts a copy, because sort works in place and would otherwise reorder the data held by the
  // query.
  const rows = [...(reviews.data ?? [])].sort(latestFirst('addTime'));

  const [isApplying, setApplying] = useState(false);
  // Stays true after the form closes, unlike isApplying. The choices thus load on the first
  // opening rather than with the page, and stay enabled while the form is hidden.
  const [hasOpenedForm, setHasOpenedForm] = useState(false);
  const form = useApplication(course, hasOpenedForm);
  const apply = async (application: AssessApplication) => {
    const answer = await QMApi.applyCourseAssess(application);
    // After a failure the form stays open with its entries, so the user can try again.
    if (answer?.success) {
      toast_success(answer.data ?? '申请成功');
      setApplying(false);
      toBuriedPoint(course_apply_champion_point(id), { group: course });
    }
    // Handed back because the modal runs this inside its submit helper, and onApply promises the
    // response.
    return answer;
  };

  return (
    <PageContainer>
      <Header title="金课评审" />
      <Title title={`本课程参与的评审（${reviews.data?.length ?? '--'}）`} style={styles.count} />
      <PagedList
        inCard
        data={rows}
        pager={reviews}
        keyExtractor={(review) => review.id}
        renderItem={({ item: { id: batchId, activityName = '', batchName = '' } }) => (
          <Row
            title={`${activityName}-${batchName}`}
            lines={2}
            onPress={() => push('reviewDetail', { siteId, batchId, activityName, title: activityName })}
          />
        )}
      />
      {mayApply && (
        <BottomBar>
          <BarButton
            text="去申请其他评审"
            onPress={() => {
              // Opening sets both flags: the first enables loading, the second shows the modal.
              // Cancelling resets the second alone.
              setHasOpenedForm(true);
              setApplying(true);
            }}
          />
        </BottomBar>
      )}
      {isApplying && (
        <ApplyReviewModal course={course} form={form} onApply={apply} onCancel={() => setApplying(false)} />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({ count: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8 } });
