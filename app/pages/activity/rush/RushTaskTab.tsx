/*
 * Runs a rush in which students take themes that have a limited number of places. `Start` collects
 * the limits and themes, `useRush` opens the rush, and `Run` follows it by polling instead of
 * reading takers from the shared state. It ends through the timer, the button, or once the themes
 * are full. Then `Themes` lets the teacher go through them one by one and rate who took each.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  ClassButton,
  Desc,
  EmptyView,
  FailedLine,
  FailedView,
  LoadingView,
  MainTitle,
  Popover,
  TextDivider,
  useQuery,
  useUnsaved,
} from '#/components';
import { RatedFor } from '#/domain/classroomPick';
import { deadlineOf, isStopped, isThemeFull, placesText, takersOf } from '#/domain/classroomRush';
import type { RushTaskActivity, RushTheme } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { HomeApi } from '#/net/api';
import { RushTime } from '#/parts/classroom/Rush';
import { useClassNames } from '../ClassNames';
import { ClassSelectBar } from '../ClassSelectBar';
import { hasText, InputAutoList, type OwnItem } from '../InputAutoList';
import { NumberControl } from './NumberControl';
import { RatedTakers } from './RatedTakers';
import { Seconds, Setting, Settings } from './Settings';
import { type RushKind, type RushTabProps, useRush } from './useRush';

/**
 * The polling interval of `Run`, and so about how late a new taker may appear in the strip.
 */
const POLL_MS = 2000;
const MAX_THEMES = 10;
/**
 * In seconds, like `activity_time`.
 */
const DURATIONS = [
  { label: '不限制', value: 0 },
  { label: '30秒', value: 30 },
  { label: '1分钟', value: 60 },
  { label: '5分钟', value: 300 },
  { label: '10分钟', value: 600 },
];

/** 0 means no limit. */
type Limits = { activity_time: number; theme_selected_number: number; user_theme_number: number };
/**
 * `sequence` is the theme's position as text, counted from '1'.
 */
type TaskSettings = Limits & { themes: { sequence: string; theme_content: string }[] };

const kind: RushKind<RushTaskActivity, TaskSettings> = {
  list: HomeApi.getRushThemeHistory,
  // The server wraps the new record in `rush_theme_activity`, but `useRush` expects it as `data`
  // itself. Refusals and missing answers pass unchanged, because `useRush` looks for the rush in
  // the list only if there was no answer at all. A success without a record gives undefined
  // `data`, so no run is entered.
  open: async (settings) => {
    const answer = await HomeApi.openRushThemeActivity(settings);
    return answer?.success ? { ...answer, data: answer.data?.rush_theme_activity } : answer;
  },
  // As with the answers, the record's `id` is renamed for the request, here to `rush_activity_id`.
  stop: ({ id: rush_activity_id, group_id }) => HomeApi.stopRushThemeActivity({ rush_activity_id, group_id }),
  close: ({ id: rush_activity_id, group_id }) => HomeApi.closeRushThemeActivity({ rush_activity_id, group_id }),
  // A resumed rush counts from `start_time`: of 600 seconds, 360 are left if it started 240
  // seconds ago.
  deadline: ({ activity_time, start_time }, isNew) => deadlineOf(activity_time, isNew ? undefined : start_time),
};

/** Students rush for tasks. */
export function RushTaskTab(props: RushTabProps) {
  const { run, resumable, reloadList, busy, start, resume, stop, close } = useRush(kind, props);
  const { group_id, id: course_id } = props.liveClass;

  // A stopped rush goes straight to the rating, so the teacher isn't asked about the students'
  // dialog. For one that may still run, both buttons resume it; they differ only in whether the
  // students are called first.
  const askToResume = (rush: RushTaskActivity) => {
    if (isStopped(rush)) return resume(rush);
    // Passed to `resume` as `before`: it is sent and awaited first, but the run is entered
    // whatever its result.
    const callStudents = () => HomeApi.restartRushTheme({ group_id, course_id, rush_activity_id: rush.id });
    showAlertDialog('提示：', '抢任务可能还没被结束，是否唤起学生弹窗', [
      cancelButton(() => resume(rush)),
      confirmButton('确认', () => resume(rush, callStudents)),
    ]);
  };

  if (!run)
    return (
      <Start busy={busy} onStart={start} onResume={resumable && (() => askToResume(resumable))} onRetry={reloadList} />
    );
  // `busy` covers the closing request. While the rush is being stopped, the 'stopping' stage in
  // `run` keeps the button busy instead.
  return <Run {...run} class_ids={props.class_ids} busy={busy} stop={stop} close={close} />;
}

type StartProps = {
  busy: boolean;
  onStart: (settings: TaskSettings) => void;
  onResume?: () => void;
  onRetry?: () => void;
};

function Start({ busy, onStart, onResume, onRetry }: StartProps) {
  // Begins with no time limit, one taker for each theme and one theme for each student.
  const [limits, setLimits] = useState<Limits>({ activity_time: 0, theme_selected_number: 1, user_theme_number: 1 });
  const [items, setItems] = useState<OwnItem[]>([{ key: '1', value: '' }]);
  const { activity_time, theme_selected_number, user_theme_number } = limits;
  // Only typed themes count as unsaved; changed limits alone don't.
  useUnsaved(items.some(hasText));
  const set = (changed: Partial<Limits>) => setLimits({ ...limits, ...changed });
  // Removing themes lowers the number a student may take: with 3 allowed and 2 themes left it
  // becomes 2. Adding themes doesn't raise it, and 0 stays 0, so 'no limit' survives.
  const setThemes = (changed: OwnItem[]) => {
    setItems(changed);
    set({ user_theme_number: Math.min(user_theme_number, changed.length) });
  };
  // Numbered by position and not by `key`, so removing the second of three themes leaves '1' and
  // '2' without a gap.
  const themes = items.map(({ value }, index) => ({ sequence: String(index + 1), theme_content: value }));
  return (
    <Settings
      onRetry={onRetry}
      link={onResume && { text: '正在进行的任务', onPress: onResume }}
      start={{ text: '开始抢任务', busy, onPress: () => onStart({ ...limits, themes }) }}
    >
      <Setting title="抢任务时长：">
        <Seconds choices={DURATIONS} value={activity_time} onChange={(value) => set({ activity_time: value })} />
      </Setting>
      <Setting title="可被抢的人数：">
        <NumberControl
          min={0}
          value={theme_selected_number}
          maxToast="1个主题被抢人数不可超过10个"
          onChange={(value) => set({ theme_selected_number: value })}
        />
      </Setting>
      <Setting title="可抢主题数：">
        <NumberControl
          min={0}
          max={items.length}
          value={user_theme_number}
          maxToast="1个人可抢主题数不可超过设置的主题数"
          onChange={(value) => set({ user_theme_number: value })}
        />
      </Setting>
      <View style={styles.themes}>
        <InputAutoList items={items} max={MAX_THEMES} onChange={setThemes} />
      </View>
    </Settings>
  );
}

/**
 * What the rating needs besides the theme itself, so `Themes` doesn't depend on the rest of the
 * rush.
 */
type Place = { group_id: string; course_id: string };
type RunProps = {
  rush: RushTaskActivity & Place;
  deadline?: number;
  stage: 'running' | 'stopping' | 'over';
  class_ids: string[];
  busy: boolean;
  stop: () => void;
  close: () => void;
};

/**
 * Stays mounted from the start to the rating, so one query serves all stages: it feeds the strip
 * during the run and the list of themes after it.
 */
function Run({ rush, deadline, stage, class_ids, busy, stop, close }: RunProps) {
  const isOver = stage === 'over';
  // Polling ends as soon as the rush is being stopped.
  const every = stage === 'running' ? POLL_MS : undefined;
  const {
    data,
    busy: isLoading,
    failed,
    retry,
  } = useQuery(HomeApi.getRushActiveTheme, { rush_activity_id: rush.id }, { pollMs: every });
  const themes = data?.themes ?? [];
  // `every` is true for an empty array, so without the check of `data` the rush would be stopped
  // before the first response. With two themes of one place each, it becomes true when both are
  // taken.
  const isTaken = data !== undefined && themes.every(isThemeFull);
  // Runs when `isTaken` changes, not at each poll. The timer and the button call the same `stop`,
  // which lets only the first call through.
  useEffect(() => {
    if (isTaken) stop();
  }, [isTaken, stop]);

  // Once themes are there they are shown, even if a later request fails.
  if (isOver && themes.length) return <Themes rush={rush} themes={themes} busy={busy} onBack={close} />;
  // Without themes there is nobody to rate, but the teacher still needs a way to close the rush.
  // So the button stays below the loading, failed or empty view.
  if (isOver)
    return (
      <>
        {isLoading && <LoadingView />}
        {failed && <FailedView color={colors.LimitGRAY} onRetry={retry} />}
        {data && <EmptyView title="暂无数据" color={colors.LimitGRAY} />}
        <ClassButton text="返回" ghost busy={busy} onPress={close} />
      </>
    );
  return (
    <>
      <ScrollView contentContainerStyle={styles.running}>
        <Heading class_ids={class_ids} />
        <RushTime deadline={deadline} onEnd={stop} />
        <ThemesStrip themes={themes} />
        {failed && <FailedLine onRetry={retry} />}
      </ScrollView>
      <ClassButton text="结束抢任务" type={BUTTON_TYPE.WARNING} busy={stage === 'stopping'} onPress={stop} />
    </>
  );
}

/**
 * The title is cut to one line, so the popover gives the full class names. `hitSlop` makes the low
 * line easier to press.
 */
function Heading({ class_ids }: { class_ids: string[] }) {
  const names = useClassNames(class_ids);
  return (
    <View style={styles.heading}>
      <Popover text={names} hitSlop={{ top: 7, bottom: 7 }}>
        <MainTitle title={`抢任务-${names}`} numberOfLines={1} style={styles.title} />
      </Popover>
    </View>
  );
}

/** How many have taken each theme so far. */
const ThemesStrip = ({ themes }: { themes: RushTheme[] }) => (
  <View style={styles.stripArea}>
    <TextDivider text="抢答中..." />
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.strip}>
      {themes.map((theme) => (
        <View key={theme.rush_theme_id} style={styles.chip}>
          <Text style={[styles.count, isThemeFull(theme) && styles.full]}>
            {placesText(takersOf(theme), theme.theme_selected_number)}
          </Text>
          <Desc text={`No.${theme.sequence ?? ''}`} style={styles.number} />
        </View>
      ))}
    </ScrollView>
  </View>
);

type ThemesProps = { rush: Place; themes: RushTheme[]; busy: boolean; onBack: () => void };

/** Who took which theme. */
function Themes({ rush, themes, busy, onBack }: ThemesProps) {
  // An index into `themes`, not an id, so it relies on their order.
  const [selected, setSelected] = useState(0);
  // Undefined if the index is past the end, hence the check below. The `key` there remounts
  // `RatedTakers` for each theme, so that no state of one theme carries over to the next.
  const theme = themes[selected];
  return (
    <>
      <ClassSelectBar
        titles={themes.map(({ sequence }) => `No.${sequence ?? ''}`)}
        selected={selected}
        onSelect={setSelected}
      />
      {theme && (
        <RatedTakers
          key={theme.rush_theme_id}
          rush={{ group_id: rush.group_id, course_id: rush.course_id, ...theme, places: theme.theme_selected_number }}
          type={RatedFor.rushTask}
          busy={busy}
          onBack={onBack}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  themes: { marginTop: 16 },
  running: { flexGrow: 1, justifyContent: 'space-evenly', gap: 20, padding: sizes.WarpRowDistance },
  heading: { alignItems: 'center' },
  title: { fontSize: 22, lineHeight: 30, color: colors.WHITE },
  stripArea: { gap: 20 },
  strip: { gap: 12 },
  chip: {
    alignItems: 'center',
    minWidth: 72,
    padding: 8,
    borderWidth: 1,
    borderRadius: sizes.MiddleRadius,
    borderColor: colors.DEEPBLUE,
    backgroundColor: colors.DARKBLUE,
  },
  count: { fontSize: 20, fontWeight: 'bold', fontVariant: ['tabular-nums'], color: colors.MIDDLEGREEN },
  full: { color: colors.ORANGE },
  number: { color: colors.WHITE },
});
