/*
 * Holds the form with which a course applies for a review, split into a hook for its state and a
 * modal that draws it. The activity is chosen first; the batch, the level and the previous level
 * load from it. The page calls the hook and hands the result to the modal, which passes the
 * assembled application back through onApply.
 */
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { CustomTextArea, ModalCard, SettingItem, useSubmit } from '#/components';
import type { AssessApplication } from '#/domain/assessment';
import type { Course } from '#/domain/records';
import { limitText } from '#/feedback/checks';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { useChoice } from '#/parts/choice/useChoice';
import { PlaceRow } from '#/parts/course/FormRows';
import type { RootState } from '#/state';

/**
 * Used for both the limit and its message, so that the two can't drift apart.
 */
const MAX_NOTE_LENGTH = 30;

/** The review endpoints have ids of their own for schools, so the chosen school is looked up by its code. */
async function loadActivities({ code }: { code?: string }) {
  // A failed school list is returned as it is, so that the choice of activity reports the failure
  // instead of looking empty.
  const schools = await QMApi.getSchoolList();
  if (!schools?.success) return schools;
  // A code that matches no school leaves schoolId undefined.
  return QMApi.getCourseAssessList({ schoolId: schools.data.find(({ schoolCertify }) => schoolCertify === code)?.id });
}

/** The state of an application, and the choices for it, which load once `isEnabled` is true. */
export function useApplication({ site_id: siteId = '' }: Course, isEnabled: boolean) {
  const code = useSelector(({ auth }: RootState) => auth.schoolConfig.school?.code);
  const [applyDes, setNote] = useState('');
  // The parameters stay undefined until the form is enabled, which holds the request back.
  const activity = useChoice(loadActivities, isEnabled ? { code } : undefined, ({ id, activityName = '' }) => ({
    label: activityName,
    value: id,
  }));
  const activityId = activity.value;
  // Without an activity this is undefined, and the three choices below have nothing to load.
  // Choosing another activity changes their parameters.
  const chosen = activityId ? { activityId } : undefined;
  const batch = useChoice(QMApi.getCourseAssessBatchList, chosen, ({ id, batchName = '' }) => ({
    label: batchName,
    value: id,
  }));
  const level = useChoice(QMApi.getCourseAssessLevelList, chosen, ({ id, levelName = '' }) => ({
    label: levelName,
    value: id,
  }));
  // The previous level belongs to one course within an activity, so this choice needs the siteId
  // as well.
  const previousLevel = useChoice(
    QMApi.getCourseAssessResult,
    chosen && { ...chosen, siteId },
    ({ id, assessLevelName = '' }) => ({ label: assessLevelName, value: id }),
  );
  // Rebuilt on every render from the current choices, so the modal submits what it shows. An empty
  // activityId is turned into undefined.
  const application: AssessApplication = {
    activityId: activityId || undefined,
    applyLevelId: level.value,
    batchId: batch.value,
    lastLevelId: previousLevel.value,
    applyDes,
    siteId,
  };
  // A choice that has not loaded would be sent as not made.
  const choices = [activity, batch, level, previousLevel];
  const isLoading = choices.some(({ busy }) => busy);
  // Keeps the whole choice objects rather than a flag, because the modal calls their refresh.
  const failedChoices = choices.filter(({ failed }) => failed);
  return { activity, batch, level, previousLevel, applyDes, setNote, application, isLoading, failedChoices };
}

type ApplyReviewModalProps = {
  course: Course;
  form: ReturnType<typeof useApplication>;
  onApply: (application: AssessApplication) => Promise<ApiResponse>;
  onCancel: () => void;
};

/** The form to apply for a review. Its state lives in the page, so that it survives closing the form. */
export function ApplyReviewModal({ course, form, onApply, onCancel }: ApplyReviewModalProps) {
  const { busy, submit } = useSubmit();
  const { activity, batch, level, previousLevel, applyDes, setNote, application, isLoading, failedChoices } = form;
  // The submit button doubles as a retry: if the batch failed to load, pressing it reloads the
  // batch and sends nothing. The user then presses again to apply.
  const apply = () => {
    if (!failedChoices.length) return submit(() => onApply(application));
    for (const { refresh } of failedChoices) refresh();
  };
  return (
    <ModalCard
      title="申请参与评审"
      submitText="确认"
      busy={busy}
      isLoading={isLoading}
      onCancel={onCancel}
      onSubmit={apply}
    >
      <PlaceRow name="参与活动" {...activity} />
      <PlaceRow name="批次" {...batch} />
      <SettingItem title="课程信息" arrow={false} extra={[course.name, course.key].filter(Boolean).join('-')} />
      <PlaceRow name="原等级" {...previousLevel} />
      <PlaceRow name="申请等级" {...level} />
      <SettingItem title="说明" arrow={false} last>
        <CustomTextArea
          height={60}
          placeholder="请填写说明"
          value={applyDes}
          onChangeText={(text) => setNote(limitText(text, MAX_NOTE_LENGTH, `说明不能超过${MAX_NOTE_LENGTH}字`))}
        />
      </SettingItem>
    </ModalCard>
  );
}
