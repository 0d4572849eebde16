/*
 * Renders the basic section of a question set's form: its type, start and end, late submission,
 * time limit, release of results and number of attempts. It keeps no state of its own; rows read
 * from `settings` and report through `set`, and the page that owns the form passes the new values
 * back in. Some choices bring up further rows, such as the duration once a limit is on, or a
 * release time for `Review.timed`.
 */
import { StyleSheet } from 'react-native';
import {
  CheckCircleItem,
  CustomSelect,
  InputNumber,
  NumberControlGrid,
  SelectRow,
  SettingItem,
  Title,
} from '#/components';

import { Review, TaskType } from '#/domain/tasks';
import { ReviewTypePicker, TaskTypeMoocPicker, TaskTypePicker, YesNoPicker } from './pickers';
import { Note, TimeRow } from './rows';
import type { SectionProps } from './useTaskForm';

/**
 * Presets in minutes: 5 becomes `{ label: '5分钟', value: 5 }`. They are shortcuts for the number
 * field in `LimitRow`, which accepts typed values as well.
 */
const limitOptions = [5, 10, 30, 60, 120].map((value) => ({ label: `${value}分钟`, value }));

/**
 * Partial because a review type may lack a note; the lookup below then falls back to an empty
 * text.
 */
const reviewNotes: Partial<Record<number, string>> = {
  [Review.never]: '* 不公布评阅结果（成绩），仅显示批注、评语',
  [Review.handedIn]:
    '* 学生在提交后立即公布批改结果，无论任务是否截止。注意：此方式可能因学生提交时间不同而伴随答案泄露，请谨慎选用',
  [Review.timed]: '* 在到达设定的时间后公布评阅结果',
  [Review.marked]: '* 答题截止后，教师批阅完所有已提交的答卷时公布评阅结果',
};

type QuesBaseSettingProps = SectionProps & {
  /**
   * Hiding the limit rows leaves `isLimitTime` and `limitTime` in the settings as they were, so a
   * page that omits this flag has to reset them itself before publishing.
   */
  showLimitTime?: boolean;
  /** a MOOC has no settings for late submission and standard answers */
  isMooc?: boolean;
};

/** How a question set is answered: when, how often, and when its results come out. */
export function QuesBaseSetting({ showLimitTime = false, isMooc = false, ...section }: QuesBaseSettingProps) {
  // `section` is what remains of the props after the two flags, and is spread whole into the rows
  // that need the date picker or the settings.
  const { settings, set } = section;
  const { taskType, allowAfterSubmitted, isLimitTime, reviewType, showStandardAnswer, repeatTime } = settings;
  // The same number bounds the stepper and fills the note, so they can't disagree: homework shows
  // 1~999, other types 1~10.
  const maxCount = taskType === TaskType.homework ? 999 : 10;
  return (
    <>
      <SelectRow
        name="任务类型"
        data={isMooc ? TaskTypeMoocPicker : TaskTypePicker}
        value={taskType}
        onValueChange={(type) => set('taskType', type)}
      />
      <TimeRow {...section} field="startDate" title="开始时间" />
      <TimeRow {...section} field="endDate" title="截止时间" />
      {!isMooc && (
        <SelectRow
          name="允许补交"
          data={YesNoPicker}
          value={allowAfterSubmitted}
          onValueChange={(allowed) => set('allowAfterSubmitted', allowed)}
        >
          <Note
            text={
              allowAfterSubmitted
                ? '*截止后允许未参与的学生补交，教师需在批阅或其他场合自行处理补交惩罚'
                : '*截止后不允许学生补交'
            }
          />
        </SelectRow>
      )}
      {showLimitTime && (
        <SelectRow
          name="答题限时"
          data={YesNoPicker}
          value={isLimitTime}
          onValueChange={(limited) => set('isLimitTime', limited)}
        />
      )}
      {showLimitTime && isLimitTime && <LimitRow {...section} />}
      <SelectRow
        name="评阅结果"
        data={ReviewTypePicker}
        value={reviewType}
        onValueChange={(type) => set('reviewType', type)}
      >
        {!isMooc && reviewType !== Review.never && (
          <CheckCircleItem
            isCircle={false}
            size={20}
            checked={showStandardAnswer}
            style={styles.check}
            onPress={(checked) => set('showStandardAnswer', checked)}
          >
            <Title title="同时公布标准答案" />
          </CheckCircleItem>
        )}
        <Note text={reviewNotes[reviewType] ?? ''} />
      </SelectRow>
      {reviewType === Review.timed && <TimeRow {...section} field="intervalDate" title="公布时间" />}
      <SettingItem
        title="提交设置"
        arrow={false}
        last
        extra={
          <NumberControlGrid
            count={repeatTime}
            maxCount={maxCount}
            style={styles.stepper}
            onValueChange={(count) => set('repeatTime', count)}
          />
        }
      >
        <Note text={`*允许提交次数，可选值1~${maxCount}`} />
      </SettingItem>
    </>
  );
}

/**
 * Field and preset list write the same setting. The list is given no value, so the number field
 * alone shows the current duration, and picking 30 simply makes it read 30.
 */
const LimitRow = ({ settings: { limitTime }, set }: SectionProps) => (
  <SettingItem
    title="答题时长"
    arrow={false}
    extra={
      <InputNumber
        value={String(limitTime)}
        min={1}
        max={999}
        width="100px"
        aria-label="答题时长"
        onChange={(minutes) => set('limitTime', minutes)}
        extra={
          <CustomSelect
            title="答题时长"
            data={limitOptions}
            placeholder=""
            width="40px"
            borderWidth={0}
            onValueChange={(minutes) => set('limitTime', minutes)}
          />
        }
      />
    }
  >
    <Note text="*限制学生实际答题时长后，学生进入答题开始计时，必须在限定时间内完成答题，超时后无法继续作答" />
  </SettingItem>
);

const styles = StyleSheet.create({
  check: { alignSelf: 'flex-end', minHeight: 32 },
  stepper: { width: 180 },
});
