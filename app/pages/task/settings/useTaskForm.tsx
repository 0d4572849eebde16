import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { CustomDatePicker, type CustomDatePickerRef } from '#/components';
import { MOOC } from '#/domain/courses';
import {
  changedSettings,
  instant,
  type QuesTaskSettings,
  type SavedSettings,
  type Section,
  sectionOf,
} from '#/domain/taskSettings';
import {
  changeSetting,
  inOrder,
  type Outcome,
  type Policy,
  pickTime,
  type TimeField,
} from '#/domain/taskSettingsRules';
import { withScheme } from '#/domain/taskSettingsTargets';
import type { Opened } from '#/domain/taskSettingsWire';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_info } from '#/feedback/toast';
import { loadPeople } from '#/parts/course/MissingPeople';
import { loadSchemas } from '#/parts/subgroup/loadSchemas';
import { readState } from '#/session/session';
import type { RootState } from '#/state';

/** Whom the open course can give a task to. */
export const courseNow = () =>
  readState(({ home }) => ({
    schemas: home.subgroupSchemaList,
    groups: home.subgroupList,
    members: home.courseMembers,
  }));
function useCourse() {
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList);
  const groups = useSelector(({ home }: RootState) => home.subgroupList);
  const members = useSelector(({ home }: RootState) => home.courseMembers);
  const course_id = useSelector(({ home }: RootState) => home.course.id);
  // There tasks are for everybody.
  const isMooc = useSelector(({ home }: RootState) => home.course.course_property === MOOC);
  useEffect(() => {
    if (!course_id || isMooc) return;
    void loadPeople({ group_id: course_id });
    // Nobody tells when others make groups; those that are known show until then.
    void loadSchemas({ group_id: course_id });
  }, [course_id, isMooc]);
  return { schemas, groups, members };
}
export type Course = ReturnType<typeof useCourse>;

/** What every section of the settings is given. */
export type SectionProps = {
  settings: QuesTaskSettings;
  set: <Key extends keyof QuesTaskSettings>(key: Key, value: QuesTaskSettings[Key]) => void;
  showDatePicker: (field: TimeField, title: string) => void;
};

const askWhetherResultsFollow = (follow: () => void, stay: () => void) =>
  showAlertDialog('提示', '由于你设置了“定时公布”批改结果或答案，是否将评阅结果的公布时间修改为答题截止时间？', [
    proceed('是', follow),
    cancel(stay, '否'),
  ]);

/** `opened` is what the teacher's changes are measured by. */
type Held = Opened & { opened: QuesTaskSettings; isOver: boolean };

/** The settings of a task while a teacher changes them, by the rules of its kind. */
export function useTaskForm(open: (course: Course) => Opened, policy: Policy) {
  const course = useCourse();
  const [held, hold] = useState<Held>(() => {
    const { isOver = false, ...opened } = open(course);
    const settings = opened.saved ? opened.settings : inOrder(policy, opened.settings);
    return { ...opened, settings, opened: settings, isOver };
  });
  const { isOver } = held;
  const datePicker = useRef<CustomDatePickerRef<TimeField>>(null);

  // The course's groups may come later than the task that some of them have.
  const placed = <Settings extends SavedSettings>(settings: Settings) => withScheme(settings, course, { isOver });
  const settings = placed(held.settings);
  const saved = placed(held.saved ?? {});
  const opened = placed(held.opened);
  const change = (part: SavedSettings = {}) =>
    hold((before) => {
      const settings = placed(before.settings);
      return { ...before, settings: before.saved ? { ...settings, ...part } : inOrder(policy, settings, part) };
    });

  const at = () => ({ now: Date.now(), isPublished: held.saved !== undefined, isOver, saved, grouping: course });
  const take = ({ refused, notice, change: part, together }: Outcome) => {
    const words = refused ?? notice;
    if (words) toast_info(words);
    if (!together) return change(part);
    askWhetherResultsFollow(
      () => change(together),
      () => change(part),
    );
  };
  const set: SectionProps['set'] = (key, value) => take(changeSetting(policy, key, value, settings, at()));
  const onDateChange = (field: TimeField, date: Date) => take(pickTime(policy, field, instant(date), settings, at()));

  return {
    settings,
    saved,
    opened,
    isOver,
    course,
    set,
    showDatePicker: (field: TimeField, title: string) =>
      datePicker.current?.show({ field, title, value: settings[field], mode: 'datetime' }),
    /** serves all times of the page */
    picker: <CustomDatePicker ref={datePicker} onChange={onDateChange} />,
    /** The school has these now. What the teacher has changed stays on top. */
    follow: ({ saved, isOver = false }: Opened) =>
      hold((before) => {
        const opened = { ...placed(before.opened), ...saved };
        const changes = changedSettings(placed(before.opened), placed(before.settings));
        return { settings: { ...opened, ...changes }, saved, isOver, opened };
      }),
    /** The school has taken these from the teacher. */
    keep: (taken: SavedSettings) =>
      hold((before) => {
        const opened = { ...before.opened, ...taken };
        const isOver = opened.endDate < instant(Date.now());
        return { ...before, saved: { ...before.saved, ...taken }, isOver, opened };
      }),
    /** Gives up what has not been saved of a section. */
    restore: (section: Section) => change(sectionOf(section, opened)),
  };
}
