/*
 * Lists the tasks of a rush, lets a student take them or give them back, and shows the outcome
 * once it is over. The rush comes from the store, and the tasks with their takers from a query
 * repeated every two seconds. A tap only selects a task; a debounced effect sends the request for
 * the last selection, and a successful take or cancel reloads the query instead of editing the
 * list. The deadline and the end by time last as long as the component, so each rush needs its own
 * mount, which RunningActivities gives by its key.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  DarkCard,
  Desc,
  EmptyListView,
  FailedView,
  LoadingView,
  MainTitle,
  TextDivider,
  TimeMillCountdown,
  useLatestCallback,
  useQuery,
} from '#/components';
import {
  deadlineOf,
  isFull,
  isOwnTheme,
  isThemeFull,
  placesText,
  rushTaskOutcome,
  takersOf,
} from '#/domain/classroomRush';
import type { RushTheme } from '#/domain/records';
import { confirm } from '#/feedback/dialog';
import { toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { ActivityPanel, RatedPanel } from '#/parts/classroom/ActivityPanel';
import { RushOutcome } from '#/parts/classroom/Rush';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';

const LABEL = '抢任务';
const POLL_MS = 2000;
/** Debounces taps, so that a student can still choose another task. */
const RELOAD_DEBOUNCE_MS = 500;

/** Students compete for tasks. It shows a single such rush, which doesn't reopen once it is over. */
export function StudentRushTask() {
  const task = useSelector(({ im }: RootState) => im.rushTaskContent);
  const rating = useSelector(({ im }: RootState) => im.rushAnswerScoreContent);
  const group_id = useSelector(({ home }: RootState) => home.liveClass.group_id ?? '');
  const me = useSelector(({ auth }: RootState) => auth.user.id);
  // For a rush that begins now, the time counts from the first render. Keeping it in state stops
  // the renders caused by each poll from pushing the deadline back.
  const [ownDeadline] = useState(() => deadlineOf(task.activity_time));
  const [isTimeUp, setTimeUp] = useState(false);
  const { rush_activity_id = '', is_restart = false } = task;
  const { data, busy, failed, retry } = useQuery(HomeApi.getRushActiveTheme, { rush_activity_id }, { pollMs: POLL_MS });
  const [selected, setSelected] = useState<RushTheme>();

  const themes = data?.themes ?? [];
  const [first] = themes;
  // A restarted rush takes its course and limit from its first loaded task. Before that, first is
  // undefined and spreads to an empty object, so course_id is an empty string and the limit
  // undefined.
  const { course_id = '', user_theme_number } = is_restart ? { ...first } : task;
  // Counting from start_time gives a restarted rush only what is left of its time, not the full
  // time again.
  const deadline = is_restart ? deadlineOf(first?.activity_time, first?.start_time) : ownDeadline;
  // The comparison with the clock ends a rush whose deadline passed before any countdown could
  // start, such as a restarted one whose tasks loaded late.
  const isOver = isTimeUp || Boolean(task.is_end) || (deadline !== undefined && deadline <= Date.now());
  // The teacher may have left: then no event reports the end.
  const isUnreported = isOver && !task.is_end;
  // The whole task is copied because its id keeps the panel mounted. Once is_end is stored, the
  // condition turns false and the effect does nothing more.
  useEffect(() => {
    if (isUnreported) dispatch(ImActions.setIMRushTaskContent({ ...task, is_end: true }));
  }, [isUnreported, task]);
  const own = themes.filter((theme) => isOwnTheme(theme, me));
  // every is true for an empty list, so without the check on data a rush that is still loading
  // would count as completely taken.
  const isAllTaken = data !== undefined && themes.every(isThemeFull);

  // The limit and the end are checked when the timer fires, not at the tap, since either may
  // change in between. The effect below depends on this function: if it were new on each render,
  // each render would restart the timer.
  const takeTask = useLatestCallback(async ({ rush_theme_id: rush_id }: RushTheme) => {
    // With a limit of 1 and one task in own, the tap ends here and no request is sent.
    if (isFull(own, user_theme_number)) return toast_info('用户抢答主题数已达上限，不允许再次抢答主题');
    if (isOver) return toast_info('抢任务活动已结束');
    // The id of the task goes out as rush_id, next to the id of the whole activity.
    const answer = await HomeApi.studentRushAnswer({ group_id, course_id, rush_id, rush_activity_id, rush_type: 2 });
    if (answer?.success) retry();
  });
  // Each new selection clears the timer of the one before. A tap on one task at 0 ms and on
  // another at 300 ms sends nothing for the first and requests the second at 800 ms. Unmounting
  // clears the timer too.
  useEffect(() => {
    if (!selected) return;
    const timer = setTimeout(async () => {
      await takeTask(selected);
      // Clears only the selection that this request was for. A task tapped while the request was
      // under way stays selected, with its own timer running.
      setSelected((current) => (current === selected ? undefined : current));
    }, RELOAD_DEBOUNCE_MS);
    return () => clearTimeout(timer);
  }, [selected, takeTask]);
  // Nothing is removed from the list here; the reload shows the place as free again. After a
  // refusal the task stays with the student.
  const cancelTask = async ({ rush_theme_id }: RushTheme) => {
    const answer = await HomeApi.cancelRushAnswer({ rush_theme_id });
    if (!answer?.success) return;
    toast_success('取消成功，请继续抢');
    retry();
  };
  const confirmCancel = (theme: RushTheme) =>
    confirm('提示', `是否取消抢${theme.theme_content ?? ''}任务`, () => void cancelTask(theme));

  const closeRating = () => dispatch(ImActions.setIMRushAnswerScoreContent({}));
  // Stands after all the hooks, because React needs them to run in the same order on every render.
  // Polling therefore goes on while a rating is shown.
  if (rating.be_evaluator_user_id) return <RatedPanel label={LABEL} rating={rating} onBack={closeRating} />;
  // A restarted rush has nothing to show before its tasks have loaded.
  if (is_restart && !first) return null;
  return (
    <ActivityPanel label={LABEL} onClose={() => dispatch(ImActions.setIMRushTaskContent({}))}>
      <TimeLeft deadline={deadline} isOver={isOver} onEnd={() => setTimeUp(true)} />
      <Outcome own={own.length} isOver={isOver} isAllTaken={isAllTaken} />
      <Desc text="*点击“我要抢”可抢任务，已抢到的任务再次点击可取消" style={styles.hint} />
      {themes.map((theme) => (
        <ThemeCard
          key={theme.rush_theme_id}
          theme={theme}
          isOwn={own.includes(theme)}
          isOver={isOver}
          busy={theme.rush_theme_id === selected?.rush_theme_id}
          onTake={() => setSelected(theme)}
          onCancel={() => confirmCancel(theme)}
        />
      ))}
      {data && <EmptyListView rows={themes} color={colors.LimitGRAY} style={styles.empty} />}
      {!data && busy && <LoadingView />}
      {!data && failed && <FailedView color={colors.LimitGRAY} onRetry={retry} />}
    </ActivityPanel>
  );
}

type TimeLeftProps = { deadline?: number; isOver: boolean; onEnd: () => void };

/**
 * Shows the countdown only while the rush runs and has a deadline; otherwise the text says that it
 * is over or has no limit. The time left is worked out in milliseconds on each render: a deadline
 * 10 s away passes 10000, and a render two seconds later passes 8000.
 */
const TimeLeft = ({ deadline, isOver, onEnd }: TimeLeftProps) => (
  <View style={styles.time}>
    {!isOver && <Desc text="剩余时间：" style={styles.word} />}
    {!isOver && deadline !== undefined ? (
      <TimeMillCountdown time={deadline - Date.now()} onEnd={onEnd} />
    ) : (
      <Text style={styles.state}>{isOver ? '已结束' : '无限制'}</Text>
    )}
  </View>
);

type OutcomeProps = { own: number; isOver: boolean; isAllTaken: boolean };

/** Its height is constant, so that the tasks below don't move under the finger. */
function Outcome({ own, isOver, isAllTaken }: OutcomeProps) {
  // The plain divider is kept for a running rush in which the student has no task yet and some
  // place is left. In the other cases the text is shown as an outcome.
  const text = rushTaskOutcome(own, isOver, isAllTaken);
  return (
    <View style={styles.outcome}>
      {own || isOver || isAllTaken ? (
        <RushOutcome text={text} isTaken={own > 0} isFull={isAllTaken} />
      ) : (
        <TextDivider text={text} />
      )}
    </View>
  );
}

type ThemeCardProps = {
  theme: RushTheme;
  isOwn: boolean;
  isOver: boolean;
  /**
   * True from the tap until the request has been answered, so it covers the debounce as well.
   */
  busy: boolean;
  onTake: () => void;
  onCancel: () => void;
};

/**
 * A task that the student holds keeps its button even when full, so that it can be given back, and
 * the button is disabled once the rush is over. Any other task has a button only while it has a
 * place and the rush runs.
 */
function ThemeCard({ theme, isOwn, isOver, busy, onTake, onCancel }: ThemeCardProps) {
  const full = isThemeFull(theme);
  return (
    <DarkCard place={`No.${theme.sequence ?? ''}`} chosen={isOwn}>
      <View style={styles.card}>
        <MainTitle title={theme.theme_content} emptyHide={false} style={styles.theme} />
        <View style={styles.row}>
          <Desc text={full ? '已抢完：' : '正在抢：'} style={styles.word} />
          <Text style={[styles.count, full && styles.full]}>
            {placesText(takersOf(theme), theme.theme_selected_number, '无限制')}
          </Text>
          {isOwn ? (
            <Button
              text="已抢到"
              ghost
              type={BUTTON_TYPE.CLASS}
              size={BUTTON}
              disabled={isOver}
              style={styles.button}
              onPress={onCancel}
            />
          ) : (
            !full &&
            !isOver && (
              <Button
                text="我要抢"
                type={BUTTON_TYPE.CLASS}
                size={BUTTON}
                busy={busy}
                style={styles.button}
                textStyle={styles.bold}
                onPress={onTake}
              />
            )
          )}
        </View>
      </View>
    </DarkCard>
  );
}

const BUTTON = { height: 44, fontSize: 18 };
const styles = StyleSheet.create({
  time: { ...baseStyles.row_hc_vc, height: 44 },
  word: { fontSize: 18, lineHeight: 26, color: colors.WHITE },
  state: { fontSize: 28, fontWeight: 'bold', color: colors.RED },
  outcome: { justifyContent: 'center', height: 36 },
  hint: { textAlign: 'center', color: colors.LimitGRAY },
  empty: { height: 400 },
  card: { gap: 4, padding: 12 },
  theme: { minHeight: 28, marginRight: 40, fontSize: 20, lineHeight: 28, color: colors.WHITE },
  row: { ...baseStyles.row_vc, minHeight: 44 },
  count: { flex: 1, fontSize: 24, fontWeight: 'bold', color: colors.MIDDLEGREEN },
  full: { color: colors.ORANGE },
  button: { width: 120 },
  bold: { fontWeight: 'bold' },
});
