/*
 * Loads the options for entering a course in an assessment and shows them as rows of a modal. The
 * hook holds the selections and the note, and the modal receives the hook's whole result as
 * `form`, so closing the modal loses nothing. Data runs in a chain: the school code leads to the
 * activities, and the chosen activity leads to the batches, levels and earlier results. The chosen
 * values are gathered into one application, which goes to `onApply` once no list has failed.
 */
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { CustomTextArea, ModalCard, SettingItem, useSubmit } from '#/components';
import type { AssessApplication } from '#/domain/assessment';
import type { Course } from '#/domain/records';
import { limitText } from '#/feedback/checks';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';
import { useChoice } from '#/parts/choice/useChoice';
import { PlaceRow } from '#/parts/course/FormRows';
import type { RootState } from '#/state';

const LONGEST = 30;

/** The platform knows the school that was chosen here by another id. */
async function loadActivities({ code }: { code?: string }) {
  // Two requests in sequence, because the second needs an id from the first. A failed or absent
  // school list is returned as it is, so the caller sees that answer instead of a list of
  // activities.
  const schools = await QMApi.getSchoolList();
  if (!schools?.success) return schools;
  // With code 'A1' and a school entry of id 7 whose schoolCertify is 'A1', the activities are
  // requested for schoolId 7.
  return QMApi.getCourseAssessList({ schoolId: schools.data.find(({ schoolCertify }) => schoolCertify === code)?.id });
}

/** What a course may apply for, and what was chosen of it. `isAsked` is false until somebody wants to apply. */
export function useApplication({ site_id: siteId = '' }: Course, isAsked: boolean) {
  const code = useSelector(({ auth }: RootState) => auth.schoolConfig.school?.code);
  const [applyDes, setNote] = useState('');
  const activity = useChoice(loadActivities, isAsked ? { code } : undefined, ({ id, activityName = '' }) => ({
    label: activityName,
    value: id,
  }));
  const activityId = activity.value;
  // Stays undefined until an activity is chosen, and the three choices below depend on it. An
  // empty or zero id counts as not chosen.
  const chosen = activityId ? { activityId } : undefined;
  const batch = useChoice(QMApi.getCourseAssessBatchList, chosen, ({ id, batchName = '' }) => ({
    label: batchName,
    value: id,
  }));
  const level = useChoice(QMApi.getCourseAssessLevelList, chosen, ({ id, levelName = '' }) => ({
    label: levelName,
    value: id,
  }));
  // Needs the course as well as the activity, since the earlier level belongs to this one course.
  const last = useChoice(
    QMApi.getCourseAssessResult,
    chosen && { ...chosen, siteId },
    ({ id, assessLevelName = '' }) => ({ label: assessLevelName, value: id }),
  );
  const application: AssessApplication = {
    activityId: activityId || undefined,
    applyLevelId: level.value,
    batchId: batch.value,
    lastLevelId: last.value,
    applyDes,
    siteId,
  };
  // What has yet to load, or could not be had, would go as not chosen.
  const choices = [activity, batch, level, last];
  const isLoading = choices.some(({ busy }) => busy);
  const missing = choices.filter(({ failed }) => failed);
  return { activity, batch, level, last, applyDes, setNote, application, isLoading, missing };
}

type ApplyReviewModalProps = {
  course: Course;
  form: ReturnType<typeof useApplication>;
  onApply: (application: AssessApplication) => Promise<Answer>;
  onCancel: () => void;
};

/** Applies a course for an assessment. The screen keeps what is chosen, so that it is there again. */
export function ApplyReviewModal({ course, form, onApply, onCancel }: ApplyReviewModalProps) {
  const { busy, submit } = useSubmit();
  const { activity, batch, level, last, applyDes, setNote, application, isLoading, missing } = form;
  const apply = () => {
    // While a list is missing, the confirm button loads the failed lists again and sends nothing.
    // The user then has to confirm once more.
    if (!missing.length) return submit(() => onApply(application));
    for (const { refresh } of missing) refresh();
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
      <PlaceRow name="原等级" {...last} />
      <PlaceRow name="申请等级" {...level} />
      <SettingItem title="说明" arrow={false} last>
        <CustomTextArea
          height={60}
          placeholder="请填写说明"
          value={applyDes}
          onChangeText={(text) => setNote(limitText(text, LONGEST, `说明不能超过${LONGEST}字`))}
        />
      </SettingItem>
    </ModalCard>
  );
}
