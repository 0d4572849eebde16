/*
 * Records learning time, reports visits and serves the media that users watch. `learningRecorder`
 * is forked with the flows and calls `recordMinute` once a minute, which reads the touch time from
 * the session and the open resource from the store. It then either sends a report or, for an idle
 * student, calls `remindStudent`, whose button renews the touch time and so lets the reports go
 * on. The other flows answer single actions.
 */
import { DeviceEventEmitter } from 'react-native';
import { delay, fork } from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import { formatNow } from '#/domain/dates';
import { MediaType, type VideoPlay, type WatchRecord } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { confirmButton, showLearnDialog } from '#/feedback/dialog';
import { HomeApi } from '#/net/api';
import { showRefusal } from '#/net/endpoint';
import { isTest } from '#/net/prefix';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState, session } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { getVideoRecordInfo, queryResourceInfo } from '../files';
import { call, loads, takeEvery } from '../flow';
import { reportWatched } from '../watchReports';

const APP = 2;
const MINUTE_MS = 60_000;
/** After this time without a touch, a student's learning time is no longer recorded. */
const idleLimitMs = () => (isTest() ? 5 : 60) * MINUTE_MS;

/** Media players pause on this event. */
export const LEARN_TIME_OUT = 'LEARN_TIME_OUT';

function remindStudent() {
  // The dialog is still open.
  if (readState(({ home }) => home.learnDialog.visible)) return;
  // Comes before the dialog: if a listener throws, no dialog is open yet, so the next round tries
  // again.
  DeviceEventEmitter.emit(LEARN_TIME_OUT);
  const goOn = () => {
    session.group_touch_time = Date.now();
  };
  showLearnDialog(
    '提醒',
    `截至${formatNow()}，长时间未操作，已停止记录学习时长，点击继续。`,
    [confirmButton('继续学习', goOn)],
    true,
  );
}

/** Reports one minute of learning with the open resource, if there is one. */
async function recordMinute() {
  // Unset until something has set it, and until then nothing is recorded.
  const touched = session.group_touch_time;
  if (!touched) return;
  const { id: resourceId, group_id } = readState(({ home }) => home.courseCurrentNode);
  if (!resourceId || !group_id) return;
  const roleType = readState(userRoleSelector);
  // Only students have to touch the screen. With a limit of 60 minutes and the last touch at
  // 10:00, rounds before 11:00 still report, and from 11:00 on they remind instead.
  if (roleType === STUDENT && Date.now() - touched >= idleLimitMs()) return remindStudent();
  const user_id = readState(({ auth }) => auth.user.id ?? '');
  await inBackground(() => HomeApi.learnRecord({ user_id, clientType: APP, roleType, group_id, resourceId }));
}

/** Runs as long as the app does: a failed report must not stop it. */
function* learningRecorder() {
  for (;;) {
    try {
      yield* call(recordMinute);
    } catch (error) {
      console.error('learning time', error);
    }
    // Outside the `try`, so the pause also follows a failed round, and errors can't make the loop
    // spin. The minute starts after the report is done.
    yield delay(MINUTE_MS);
  }
}

type Play = { play: VideoPlay; record?: WatchRecord };
/**
 * Refusals of a visit with one of these codes close the course.
 */
const NOT_FOR_VISITORS = [3003117, 3003118, 3003342];

/** Learning time, statistics, and the media that users watch. */
export const learningFlows = () => [
  fork(learningRecorder),
  loads(HomeActions.stat, {
    request: () => HomeApi.homeStat(),
    onSuccess: (stat) => dispatch(HomeActions.setStat(stat)),
  }),
  loads(HomeActions.getStudyLearnLength, {
    courseScoped: true,
    request: ({ group_id, user_id }) => HomeApi.queryDurationByUser({ group_id, user_id, clientType: 0, unit: 2 }),
    // The answer comes in parts, whose durations are added up. A part without one counts as 0, and
    // no parts give 0.
    onSuccess: (parts) =>
      dispatch(
        HomeActions.setStudyLearnLength({ duration: parts.reduce((sum, { duration = 0 }) => sum + duration, 0) }),
      ),
  }),
  takeEvery(HomeActions.groupVisitRecorder, {
    request: (visit) => inBackground(() => HomeApi.groupVisit(visit)),
    onRefused: (refusal, _, screen) => {
      // In the background, no toast has shown the reason.
      showRefusal(refusal);
      // Closes the screens opened from the course, too, as they make no sense without it.
      if (NOT_FOR_VISITORS.includes(refusal.code)) screen.closeWithAbove();
    },
  }),
  takeEvery(HomeActions.getCloudFileUrl, {
    request: ({ quote_id }) => queryResourceInfo({ quote_id }),
  }),
  takeEvery(HomeActions.getVideoInfo, {
    request: async ({ video_id, media_id = '', needRecord }): Promise<ApiResponse<Play>> => {
      const play = await HomeApi.video_auth({ video_id });
      // Without the permission to play, the refusal is passed on, and the record isn't asked for.
      if (!play?.success) return play;
      const record = needRecord ? await getVideoRecordInfo({ media_id }) : undefined;
      // `record` is left out when there is none, so a failed lookup doesn't keep the video from
      // opening.
      return { success: true, data: { play: play.data, ...(record && { record }) } };
    },
  }),
  takeEvery(HomeActions.uploadVideoDuration, {
    // `video_id` is only passed on for videos; for other media it is dropped.
    request: ({ video_id, ...watched }) =>
      inBackground(() => reportWatched(watched.media_type === MediaType.video ? { ...watched, video_id } : watched)),
    onRefused: showRefusal,
  }),
];
