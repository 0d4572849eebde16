import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { CustomDatePicker, type CustomDatePickerRef, useNow, useUnsaved } from '#/components';
import { MOOC } from '#/domain/courses';
import { isEmpty } from '#/domain/json';
import {
  changedSettings,
  isPast,
  type QuesTaskSettings,
  type SavedSettings,
  type Section,
  sectionOf,
  toIsoTime,
} from '#/domain/taskSettings';
import {
  applyChange,
  changeSetting,
  type Outcome,
  type Policy,
  pickTime,
  type TimeField,
  withPresentTimes,
} from '#/domain/taskSettingsRules';
import { resolveSchema } from '#/domain/taskSettingsTargets';
import type { OpenedSettings } from '#/domain/taskSettingsWire';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_info } from '#/feedback/toast';
import { loadMissingPeople } from '#/parts/course/MissingPeople';
import { useCourseId } from '#/parts/course/useCourseId';
import { loadSchemas } from '#/parts/subgroup/loadSchemas';
import { schoolNow } from '#/platform/clock';
import { readState } from '#/session/session';
import type { RootState } from '#/state';

/** The groups and members of the current course, to whom a task can be assigned. */
export const readCourse = () =>
  readState(({ home }) => ({
    schemas: home.subgroupSchemaList,
    groups: home.subgroupList,
    members: home.courseMembers,
  }));
function useCourse() {
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList);
  const groups = useSelector(({ home }: RootState) => home.subgroupList);
  const members = useSelector(({ home }: RootState) => home.courseMembers);
  const group_id = useCourseId();
  // MOOC tasks are assigned to everybody.
  const isMooc = useSelector(({ home }: RootState) => home.course.course_property === MOOC);
  useEffect(() => {
    if (!group_id || isMooc) return;
    void loadMissingPeople({ group_id });
    // No event reports groups that others have created. Until these load, the known ones show.
    void loadSchemas({ group_id });
  }, [group_id, isMooc]);
  return { schemas, groups, members };
}
export type Course = ReturnType<typeof useCourse>;

/** The props that all sections of the settings share. */
export type SectionProps = {
  settings: QuesTaskSettings;
  set: <Key extends keyof QuesTaskSettings>(key: Key, value: QuesTaskSettings[Key]) => void;
  showDatePicker: (field: TimeField, title: string) => void;
};

const askToMoveResultDate = (move: () => void, keep: () => void) =>
  showAlertDialog('提示', '由于你设置了“定时公布”批改结果或答案，是否将评阅结果的公布时间修改为答题截止时间？', [
    confirmButton('是', move),
    cancelButton(keep, '否'),
  ]);

type FormState = OpenedSettings & { base: QuesTaskSettings };

/** The form state for the settings of a task. `policy` contains the rules for its kind. */
export function useTaskForm(open: (course: Course) => OpenedSettings, policy: Policy) {
  const course = useCourse();
  const [form, setForm] = useState<FormState>(() => {
    const opened = open(course);
    const settings = opened.saved ? opened.settings : applyChange(policy, opened.settings);
    return { ...opened, settings, base: opened.base ?? settings };
  });
  const now = useNow();
  const isOver = isPast(form.saved ?? {}, now);
  const datePicker = useRef<CustomDatePickerRef<TimeField>>(null);

  // The groups of the course may load after the task that is assigned to some of them.
  const resolved = <Settings extends SavedSettings>(settings: Settings) => resolveSchema(settings, course, { isOver });
  const current = (settings: QuesTaskSettings) =>
    form.saved ? resolved(settings) : withPresentTimes(resolved(settings), now);
  const settings = current(form.settings);
  const saved = resolved(form.saved ?? {});
  const base = current(form.base);
  /** what the teacher has changed */
  const changes = changedSettings(base, settings, form.saved !== undefined);
  useUnsaved(!isEmpty(changes));
  const change = (part: SavedSettings = {}) =>
    setForm((before) => {
      const settings = current(before.settings);
      return { ...before, settings: before.saved ? { ...settings, ...part } : applyChange(policy, settings, part) };
    });

  const context = () => ({
    now: schoolNow(),
    isPublished: form.saved !== undefined,
    isOver,
    saved,
    base,
    grouping: course,
  });
  const applyOutcome = ({ refused, notice, change: part, together }: Outcome) => {
    const message = refused ?? notice;
    if (message) toast_info(message);
    if (!together) return change(part);
    askToMoveResultDate(
      () => change(together),
      () => change(part),
    );
  };
  const set: SectionProps['set'] = (key, value) => applyOutcome(changeSetting(policy, key, value, settings, context()));
  const onDateChange = (field: TimeField, date: Date) =>
    applyOutcome(pickTime(policy, field, toIsoTime(date), settings, context()));

  return {
    settings,
    saved,
    base,
    changes,
    isOver,
    course,
    set,
    showDatePicker: (field: TimeField, title: string) =>
      datePicker.current?.show({ field, title, value: settings[field], mode: 'datetime' }),
    /** one date picker for all times of the page */
    picker: <CustomDatePicker ref={datePicker} onChange={onDateChange} />,
    /** Takes over newer settings from the server, and keeps the teacher's unsaved changes on top of them. */
    rebase: ({ saved }: OpenedSettings) =>
      setForm((before) => {
        const base = { ...resolved(before.base), ...saved };
        const changes = changedSettings(resolved(before.base), resolved(before.settings));
        return { settings: { ...base, ...changes }, saved, base };
      }),
    /** Marks settings as saved, once the server has accepted them. */
    markSaved: (accepted: SavedSettings) =>
      setForm((before) => ({
        ...before,
        saved: { ...before.saved, ...accepted },
        base: { ...before.base, ...accepted },
      })),
    /** Discards the unsaved changes of a section. */
    restore: (section: Section) => change(sectionOf(section, base)),
  };
}
