/*
 * Renders the choice of who marks a question set and, beneath it, what this choice brings along.
 * Teachers marking gives just an explanation; students marking gives a penalty, a deadline and,
 * among peers, a number of papers and a way of scoring. Values come from `settings` and changes
 * leave through `set`, so a new `markMode` swaps the lower part on the next render.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { CustomStepper, Desc, InputNumber, SelectRow, SettingItem, Title } from '#/components';
import { lastPhase } from '#/domain/taskSettings';
import { isMarkedByStudents, MarkMode } from '#/domain/tasks';
import { MarkModeMoocPicker, MarkModePicker, MarkScoreTypePicker } from './pickers';
import { Note, TimeRow, YellowBox } from './rows';
import type { SectionProps } from './useTaskForm';

type QuesMarkSettingProps = SectionProps & {
  /** of the paper, once it has loaded */
  totalScore?: number;
  /** in a MOOC, only teachers mark */
  isMooc?: boolean;
};

/** Who marks the students' answers, and how. */
export function QuesMarkSetting({ totalScore, isMooc = false, ...section }: QuesMarkSettingProps) {
  // In a MOOC a student mode would leave the space below the row empty, as the condition then
  // yields `false`, which React doesn't draw.
  const { settings, set } = section;
  return (
    <SelectRow
      name="评阅方式"
      data={isMooc ? MarkModeMoocPicker : MarkModePicker}
      value={settings.markMode}
      onValueChange={(mode) => set('markMode', mode)}
      last
    >
      {isMarkedByStudents(settings.markMode) ? (
        !isMooc && <MarkedByStudents {...section} totalScore={totalScore} />
      ) : (
        <MarkedByTeachers several={settings.markMode === MarkMode.teachers} />
      )}
    </SelectRow>
  );
}

/**
 * `several` is true for `MarkMode.teachers` alone. The difference matters for the final score: the
 * average of the markings there, the latest marking otherwise.
 */
const MarkedByTeachers = ({ several }: { several: boolean }) => (
  <YellowBox>
    <Title title={several ? '多人批阅' : '常规批阅'} />
    <Desc
      text={
        several
          ? '*由多位教师/助教同时批阅，取其平均作为最终成绩'
          : '*一般由单个教师/助教进行批阅，当多人批阅时，取最新的批阅作为最终成绩'
      }
    />
  </YellowBox>
);

/**
 * Serves the student modes with one set of rows. `totalScore` is kept out of `section`, since just
 * the penalty needs it.
 */
function MarkedByStudents({ totalScore, ...section }: QuesMarkSettingProps) {
  const { settings, set } = section;
  const { markMode, markCount, markWeight, scoreType } = settings;
  // The word for this phase is built into titles, notes and the name of the deadline, so the rows
  // need no texts per mode.
  const phase = lastPhase(markMode);
  // Peers get two extra rows. The scoring row then closes the box, which is why the deadline row
  // is `last` only without peers.
  const byPeers = markMode === MarkMode.peers;
  return (
    <YellowBox style={styles.box}>
      {byPeers && (
        <SettingItem
          title="互评份数:"
          arrow={false}
          style={styles.row}
          extra={
            <CustomStepper
              count={markCount}
              style={styles.stepper}
              onValueChange={(count) => set('markCount', count)}
            />
          }
        >
          <Note text="*实际分配互评的互评数量可能会因为真实参与答题的人数发生变化" />
        </SettingItem>
      )}
      <SettingItem
        title={`未${phase}惩罚:`}
        arrow={false}
        style={styles.row}
        extra={
          <MarkWeightSetting
            value={markWeight}
            totalScore={totalScore}
            onChange={(weight) => set('markWeight', weight)}
          />
        }
      >
        <Note text={`*若学生未完成${phase}，其卷面得分将扣除惩罚分值`} />
      </SettingItem>
      <TimeRow
        {...section}
        field="markEndTime"
        title={`${phase}截止时间:`}
        name={`${phase}截止时间`}
        last={!byPeers}
        style={styles.row}
      />
      {byPeers && (
        <SelectRow
          name="计分方式"
          title="计分方式:"
          data={MarkScoreTypePicker}
          value={scoreType}
          onValueChange={(type) => set('scoreType', type)}
          last
          style={styles.row}
        />
      )}
    </YellowBox>
  );
}

/**
 * `value` is a percentage of `totalScore`: 5 of 50 points gives (5 / 100) * 50 = 2.5, rounded to
 * "2.50" and turned back into a number to drop the zero, so the text reads " % / 2.5分". An
 * undefined total shows the percent sign alone, whereas a total of 0 shows 0分.
 */
type MarkWeightSettingProps = { value: number; totalScore?: number; onChange: (weight: number) => void };

/** A penalty in percent, with the points that it amounts to. */
const MarkWeightSetting = ({ value, totalScore, onChange }: MarkWeightSettingProps) => (
  <View style={baseStyles.row_vc}>
    <InputNumber value={String(value)} min={0} max={100} width="60px" aria-label="惩罚" onChange={onChange} />
    <Desc text={totalScore === undefined ? ' %' : ` % / ${Number(((value / 100) * totalScore).toFixed(2))}分`} />
  </View>
);

const styles = StyleSheet.create({
  box: { gap: 0, padding: 0 },
  row: { backgroundColor: 'transparent' },
  stepper: { width: 180 },
});
