/*
 * Runs a rush in which students compete for a limited number of places. `useRush` drives it
 * through the `kind` below: without a run the settings show, then `Running` until the rush is
 * stopped, then `RatedTakers`. Takers come from two sources, the `im.rushAnswers` state and a
 * query that `Running` makes. `start` and `resume` empty that state before a run is entered.
 */
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, ClassButton, CustomTextArea, FailedLine, useQuery, useUnsaved } from '#/components';
import { RatedFor } from '#/domain/classroomPick';
import { deadlineOf, isFull, newerTakers, takersOfRush } from '#/domain/classroomRush';
import type { RushAnswer } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { RushHead, RushTime, TakersStrip } from '#/parts/classroom/Rush';
import type { RootState } from '#/state';
import { NumberControl } from './NumberControl';
import { RatedTakers } from './RatedTakers';
import { Seconds, Setting, Settings } from './Settings';
import { type RushKind, type RushTabProps, useRush } from './useRush';

/**
 * `theme_content` stays null until the text field is edited; clearing it afterwards leaves '',
 * which is sent as it is.
 */
type AnswerSettings = { count: number; duration: number; theme_content: string | null };
const DEFAULTS: AnswerSettings = { count: 1, duration: 10, theme_content: null };
/**
 * In seconds, so '5分钟' is 300. There is no choice without a limit here.
 */
const DURATIONS = [
  { label: '10秒', value: 10 },
  { label: '30秒', value: 30 },
  { label: '1分钟', value: 60 },
  { label: '5分钟', value: 300 },
];

const kind: RushKind<RushAnswer, AnswerSettings> = {
  list: HomeApi.getRushNormalHistory,
  open: HomeApi.openRushAnswer,
  // The record's `id` has to be renamed, as the request knows it as `rush_id`.
  stop: ({ id: rush_id, group_id }) => HomeApi.stopRushAnswer({ rush_id, group_id }),
  close: ({ id: rush_id, group_id }) => HomeApi.closeRushAnswer({ rush_id, group_id }),
  // A new rush counts its duration from now, a resumed one from `created_at`: with 60 seconds, of
  // which 45 have passed, 15 are left.
  deadline: ({ duration, created_at }, isNew) => deadlineOf(duration, isNew ? undefined : created_at),
};

/** Students rush for an answer. */
export function RushAnswerTab(props: RushTabProps) {
  const { run, resumable, reloadList, busy, start, resume, stop, close } = useRush(kind, props);
  const answers = useSelector(({ im }: RootState) => im.rushAnswers);
  // There is no run before the start and again after `close`. Without a resumable rush `onResume`
  // is undefined, which hides the link.
  if (!run)
    return <Start busy={busy} onStart={start} onResume={resumable && (() => resume(resumable))} onRetry={reloadList} />;
  const { rush, deadline, stage } = run;
  return stage === 'over' ? (
    <RatedTakers
      rush={{ ...rush, rush_theme_id: rush.id, places: rush.count }}
      type={RatedFor.rushAnswer}
      knownTakers={takersOfRush(answers, rush.id)}
      busy={busy}
      onBack={close}
    />
  ) : (
    <Running rush={rush} deadline={deadline} busy={stage === 'stopping'} stop={stop} />
  );
}

type StartProps = {
  busy: boolean;
  onStart: (settings: AnswerSettings) => void;
  onResume?: () => void;
  onRetry?: () => void;
};

function Start({ busy, onStart, onResume, onRetry }: StartProps) {
  // Lives as long as the form: a start that doesn't lead to a run keeps the settings, while a run
  // unmounts the form and the next one begins with `DEFAULTS`.
  const [settings, setSettings] = useState(DEFAULTS);
  const { count, duration, theme_content } = settings;
  // Only a typed theme counts as unsaved, not a changed duration or number of places.
  useUnsaved(Boolean(theme_content));
  // Merges into the settings of this render, so two calls within one event would lose the first
  // change.
  const set = (changed: Partial<AnswerSettings>) => setSettings({ ...settings, ...changed });
  return (
    <Settings
      onRetry={onRetry}
      link={onResume && { text: '正在进行的抢答', onPress: onResume }}
      start={{ text: '开始抢答', busy, onPress: () => onStart(settings) }}
    >
      <Setting title="抢答时间：">
        <Seconds choices={DURATIONS} value={duration} onChange={(value) => set({ duration: value })} />
      </Setting>
      <Setting title="名额：">
        <NumberControl min={1} value={count} onChange={(value) => set({ count: value })} />
      </Setting>
      <Setting title="主题: " isHigh>
        <CustomTextArea
          flex={1}
          height={116}
          placeholder="请输入抢答主题"
          color={colors.WHITE}
          borderColor={colors.DEEPBLUE}
          fontSize={sizes.MainTitleFont}
          value={theme_content ?? ''}
          onChangeText={(text) => set({ theme_content: text })}
        />
      </Setting>
    </Settings>
  );
}

type RunningProps = {
  /**
   * Both ids are required here because `useRush` adds them when it enters a rush.
   */
  rush: RushAnswer & { group_id: string; course_id: string };
  deadline?: number;
  busy: boolean;
  stop: () => void;
};

function Running({ rush, deadline, busy, stop }: RunningProps) {
  const { id: rush_theme_id, group_id, course_id, count, theme_content } = rush;
  // May hold answers to other rushes too, hence `takersOfRush` below.
  const answers = useSelector(({ im }: RootState) => im.rushAnswers);
  // Missed events are not sent again.
  const {
    data: loaded,
    failed,
    retry,
  } = useQuery(HomeApi.getRushEvaluationList, { group_id, course_id, rush_theme_id });
  // `loaded` is undefined until the query answers; until then the takers in the state have to do.
  const takers = newerTakers(takersOfRush(answers, rush_theme_id), loaded);
  const isTaken = isFull(takers, count);
  // An effect, since `stop` sets state and sends a request. With 3 places the third taker triggers
  // it; if the timer ends at the same moment, `stop` ignores the second call.
  useEffect(() => {
    if (isTaken) stop();
  }, [isTaken, stop]);
  return (
    <>
      <ScrollView contentContainerStyle={styles.running}>
        <RushHead theme={theme_content} takers={takers} places={count} />
        <RushTime deadline={deadline} onEnd={stop} />
        {failed && <FailedLine onRetry={retry} />}
      </ScrollView>
      <TakersStrip takers={takers} />
      <ClassButton text="结束抢答" type={BUTTON_TYPE.WARNING} busy={busy} onPress={stop} />
    </>
  );
}

const styles = StyleSheet.create({
  running: { flexGrow: 1, justifyContent: 'space-evenly', gap: 20, padding: sizes.WarpRowDistance },
});
