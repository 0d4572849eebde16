import { DeviceEventEmitter } from 'react-native';
import { delay, fork } from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import { nowAs } from '#/domain/dates';
import type { VideoPlay, WatchRecord } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { proceed, showLearnDialog } from '#/feedback/dialog';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { isTest } from '#/net/prefix';
import { dispatch, readState, session } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { getVideoRecordInfo, queryResourceInfo } from '../courseCalls';
import { call, loads, takeEvery } from '../flow';
import { reportWatched } from '../watched';

const VIDEO = 1;
const APP = 2;
const MINUTE = 60_000;
/** After so long without a touch, a student is no longer taken to study. */
const idleLimit = () => (isTest() ? 5 : 60) * MINUTE;

/** Players stop when they hear this. */
export const LEARN_TIME_OUT = 'LEARN_TIME_OUT';

function remindStudent() {
  // The question stays until it is answered.
  if (readState(({ home }) => home.learnDialog.visible)) return;
  DeviceEventEmitter.emit(LEARN_TIME_OUT);
  const goOn = () => {
    session.group_touch_time = Date.now();
  };
  showLearnDialog(
    '提醒',
    `截至${nowAs()}，长时间未操作，已停止记录学习时长，点击继续。`,
    [proceed('继续学习', goOn)],
    true,
  );
}

/** Reports another minute with the resource that is open, if there is one. */
async function recordMinute() {
  const touched = session.group_touch_time;
  if (!touched) return;
  const { id: resourceId, group_id } = readState(({ home }) => home.courseCurrentNode);
  if (!resourceId || !group_id) return;
  const roleType = readState(userRoleSelector);
  if (roleType === STUDENT && Date.now() - touched >= idleLimit()) return remindStudent();
  const user_id = readState(({ auth }) => auth.user.id ?? '');
  await HomeApi.learnRecord({ user_id, clientType: APP, roleType, group_id, resourceId });
}

/** Runs as long as the app does, whatever happens to a single report. */
function* learningRecorder() {
  for (;;) {
    try {
      yield* call(recordMinute);
    } catch (error) {
      console.error('learning time', error);
    }
    yield delay(MINUTE);
  }
}

type Play = { play: VideoPlay; record?: WatchRecord };
const NOT_FOR_VISITORS = [3003117, 3003118, 3003342];

/** What people study and watch, and how long. */
export const learningFlows = () => [
  fork(learningRecorder),
  loads(HomeActions.stat, {
    ask: () => HomeApi.homeStat(),
    done: (stat) => dispatch(HomeActions.setStat(stat)),
  }),
  loads(HomeActions.getStudyLearnLength, {
    ofCourse: true,
    ask: ({ group_id, user_id }) => HomeApi.queryDurationByUser({ group_id, user_id, clientType: 0, unit: 2 }),
    done: (parts) =>
      dispatch(
        HomeActions.setStudyLearnLength({ duration: parts.reduce((sum, { duration = 0 }) => sum + duration, 0) }),
      ),
  }),
  takeEvery(HomeActions.groupVisitRecorder, {
    ask: ({ group_id, role_type }) => HomeApi.groupVisit({ group_id, role_type }),
    refused: ({ code }, _, screen) => {
      if (NOT_FOR_VISITORS.includes(code)) screen.leave();
    },
  }),
  takeEvery(HomeActions.getCloudFileUrl, {
    ask: ({ quote_id }) => queryResourceInfo({ quote_id }),
  }),
  takeEvery(HomeActions.getVideoInfo, {
    ask: async ({ video_id, media_id = '', needRecord }): Promise<Answer<Play>> => {
      const play = await HomeApi.video_auth({ video_id });
      if (!play?.success) return play;
      const record = needRecord ? await getVideoRecordInfo({ media_id }) : undefined;
      return { success: true, data: { play: play.data, ...(record && { record }) } };
    },
  }),
  takeEvery(HomeActions.uploadVideoDuration, {
    ask: ({ video_id, ...watched }) => reportWatched(watched.media_type === VIDEO ? { ...watched, video_id } : watched),
  }),
];
