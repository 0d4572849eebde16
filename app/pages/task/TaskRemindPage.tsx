/*
 * Gathers the unfinished work of a user from all courses, counts it and shows it one section at a
 * time. The query fetches, but the lists are read from the store: `homeStatSelector` derives
 * `waiting` from state and clock, and `remindSections` turns that into sections, narrowed by the
 * chosen day. The query's own `data` serves merely as a sign that loading succeeded. Pressing a
 * reminder first fetches its course and then hands both to `openTask`.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  CustomDatePicker,
  type CustomDatePickerRef,
  Desc,
  Header,
  MainTitle,
  PageContainer,
  Popover,
  ScrollSelectBar,
  SettingItem,
  useNow,
  useQuery,
} from '#/components';
import { MOOC } from '#/domain/courses';
import { formatDate } from '#/domain/dates';
import { EventCode, SUBGROUP_EVENTS, TASK_EVENTS, type Task } from '#/domain/records';
import { type RemindSection, remindSections } from '#/domain/reminders';
import { STUDENT } from '#/domain/roles';
import { withSpinner } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { toBuriedPoint } from '#/net/analytics';
import { HomeApi } from '#/net/api';
import { openTask } from '#/parts/task/openTask';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { homeStatSelector } from '#/state/selectors';
import { TaskRemindListView } from './TaskRemindListView';

const texts = 'home:renderContent.TeachingSpace.sub_page.courseTaskRemind';

/** No event reports that a task has ended. */
const POLL_MS = 15_000;

/** The tasks of all courses that the user has to do or to mark. */
export default function TaskRemindPage() {
  // Anyone not flagged as a real student gets the marking parts, also when the flag is missing.
  const canMark = !useSelector(({ auth }: RootState) => auth.user.isRealStudent);
  const now = useNow();
  // `now` is an argument of the selector, so what counts as waiting can change with time alone,
  // without a new answer from the server.
  const waiting = useSelector((state: RootState) => homeStatSelector(state, now));
  const { data, ...pager } = useQuery(
    () => dispatchAsync(HomeActions.getUnDealTasks()),
    {},
    { staleOn: [...TASK_EVENTS, ...SUBGROUP_EVENTS, EventCode.subgroupTaskFinished], pollMs: POLL_MS },
  );
  const [filterIndex, setFilterIndex] = useState(0);
  const [targetDate, setTargetDate] = useState<Date>();
  const picker = useRef<CustomDatePickerRef>(null);

  // Suppose 3 tasks to mark have loaded and the other list failed: `toRead` shows 3, and
  // `toStudy`, being 0 without `data`, shows `--`. Once `data` is there, a 0 is shown as 0.
  const { toRead, toStudy } = waiting;
  // Each list may fail to load without the other, so a 0 only counts once both have loaded.
  const countOrDash = (count: number) => (data !== undefined || count > 0 ? count : '--');
  const sections = remindSections(waiting, canMark, targetDate);
  // The sections are computed afresh on each render while `filterIndex` is kept, so the index may
  // point past the end: index 2 with two sections gives 1. With no sections the result is -1, and
  // `sections[chosen]?.rows` is undefined. `filterIndex` itself stays unchanged, so the user's
  // choice returns when the sections do.
  const chosen = Math.min(filterIndex, sections.length - 1);

  // The `key` of a section is stored and later used as an array index, so it has to equal the
  // section's position. Pressing the stored section again stops early and reports no second event.
  const select = ({ key, point }: RemindSection) => {
    if (key === filterIndex) return;
    setFilterIndex(key);
    toBuriedPoint(point);
  };
  const open = async (task: Task) => {
    // Has to be taken before the request. Afterwards it tells whether the user is still on this
    // page; if not, the task is not opened over whatever they went to.
    const screen = currentScreen();
    // No course is open here, and a reminder has few fields of its course.
    const found = await withSpinner(() => HomeApi.queryGroup({ group_id: task.group_id }));
    // Covers a missing answer as well as one without success: nothing opens, and the reminders are
    // loaded again.
    if (!found?.success) return pager.refresh();
    if (!screen.isOnTop()) return;
    const { data: course } = found;
    const isMooc = course.course_property === MOOC;
    // The course is passed along because none is open. A reminder without `task_role` is opened as
    // for a student.
    void openTask(task, { role: task.task_role ?? STUDENT, isMooc, course, refresh: pager.refresh });
  };
  // The picker is driven through its ref. The chosen day comes back through `onChange` below, and
  // pressing the title of the filter card clears it.
  const pickDay = () =>
    picker.current?.show({ value: targetDate, mode: 'date', title: t(`${texts}.renderFilter.DatePicker.title`) });
  return (
    <PageContainer>
      <Header title={t(`${texts}.render.title`)} />
      <View style={[styles.card, styles.counts]}>
        {canMark && <Count count={countOrDash(toRead)} name={t(`${texts}.renderHeader.tabs.0`)} />}
        <Count count={countOrDash(toStudy)} name={t(`${texts}.renderHeader.tabs.1`)} />
      </View>
      <View style={[styles.card, styles.filter]}>
        <View style={styles.heading}>
          <MainTitle
            title={t(`${texts}.renderFilter.title`, { count: countOrDash(toRead + toStudy) })}
            style={[styles.title, targetDate && styles.blue]}
            onPress={() => setTargetDate(undefined)}
          />
          {canMark && (
            <Popover text="待批阅任务仅统计SPOC课程，MOOC课程任务暂未参与待批阅统计" aria-label="说明">
              <AppIcon.info size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />
            </Popover>
          )}
        </View>
        <SettingItem
          title={t(`${texts}.PickerItem.text`)}
          isBold={false}
          extra={formatDate(targetDate, 'YYYY-MM-DD') || t(`${texts}.renderFilter.DatePicker.extra`)}
          onPress={pickDay}
          last={sections.length === 0}
        />
        <ScrollSelectBar
          source={sections}
          selectedIndex={chosen}
          onSelect={select}
          isScroll={false}
          spaceDistance={30}
          style={styles.sections}
          textStyle={styles.section}
          selectStyle={styles.blue}
        />
      </View>
      <TaskRemindListView rows={sections[chosen]?.rows} itemClick={(task) => void open(task)} pager={pager} />
      <CustomDatePicker ref={picker} onChange={(_, day) => setTargetDate(day)} />
    </PageContainer>
  );
}

const Count = ({ count, name }: { count: number | string; name: string }) => (
  <View style={baseStyles.column_hc}>
    <Desc text={count} style={styles.count} />
    <Desc text={name} />
  </View>
);

/**
 * `filter` follows `card` in the style array, so its bottom margin of 0 wins over the one in
 * `card`.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: sizes.WarpRowDistance,
    marginBottom: sizes.ListWarpInColumnDistance,
    borderRadius: sizes.MiddleRadius,
    overflow: 'hidden',
    backgroundColor: colors.WHITE,
  },
  counts: { ...baseStyles.row_hsa_vc, paddingVertical: 12 },
  count: { fontSize: 20, lineHeight: 26, fontWeight: 'bold', color: colors.ORANGE },
  filter: { marginBottom: 0 },
  heading: { ...baseStyles.row_vc, gap: 8, paddingHorizontal: 12 },
  // The title can be pressed, so it has the height of a touch target.
  title: { lineHeight: sizes.Touch },
  blue: { color: colors.BLUE },
  sections: { paddingHorizontal: 12, paddingVertical: 4 },
  section: { fontSize: sizes.TitleFont, color: colors.BLACK },
});
