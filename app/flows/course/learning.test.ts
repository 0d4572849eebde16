/*
 * Checks the recording of learning time, the reporting of visits, and the media that users watch,
 * by running the flows against the test school and counting or reading the requests it received.
 * `studying` prepares the tests of learning time: it shortens the minute between two reports,
 * signs somebody in and opens a resource. The media tests send positions in a video and compare
 * what the app gives back with what the school has stored.
 */
import { DeviceEventEmitter } from 'react-native';
import { AuthActions, HomeActions } from '#/actions';
import type { TypedAction } from '#/actions/action';
import type { Course, ResourceNode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { wait } from '#/platform/wait';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenTimeouts } from '../../../test/timers';
import { getVideoRecordInfo } from '../files';
import { LEARN_TIME_OUT } from './learning';

const HOUR = 60 * 60 * 1000;
const records = async () => (await school.requests('learnLength/learnRecord')).length;
/**
 * Long enough for several of the shortened minutes, so a count that stays the same shows that
 * nothing is reported.
 */
const passes = () => wait(150);

/** Somebody with a film of the course open; a minute takes a moment. */
async function studying(phone: string, role: number) {
  // Must come before the app starts, or the recorder would already be waiting a real minute.
  shortenTimeouts(60_000, 20);
  await startAs(phone);
  dispatch(AuthActions.getUserInfo());
  await waitUntil(({ auth }) => auth.user.id);
  dispatch(HomeActions.setCourse({ id: 'math', role } as Course));
  // Without a touch time the recorder reports nothing at all, whatever is open.
  session.group_touch_time = Date.now();
  const before = await records();
  // There is a user, a course and a touch by now, but no open resource, so no report may go out
  // yet. Only the node recorded below starts them.
  await passes();
  expect(await records()).toBe(before);
  dispatch(HomeActions.recordCurrentNode({ id: 'math-film', group_id: 'math' } as ResourceNode));
}

test('studying is reported every minute, until a student does nothing for an hour', async () => {
  const pause = jest.fn();
  const players = DeviceEventEmitter.addListener(LEARN_TIME_OUT, pause);
  await studying('13800000011', 1);
  await waitUntil(async () => (await records()) > 2);
  expect((await school.requests('learnRecord'))[0]?.body).toEqual({
    user_id: '1004',
    clientType: 2,
    roleType: 1,
    group_id: 'math',
    resourceId: 'math-film',
  });

  // Exactly the limit is enough, because the recorder compares with `>=`.
  session.group_touch_time = Date.now() - HOUR;
  const { content, hideClose, actions } = await waitUntil(({ home }) => home.learnDialog.visible && home.learnDialog);
  expect(content).toMatch(/^截至\d{4}-\d\d-\d\d \d\d:\d\d:\d\d，长时间未操作，已停止记录学习时长，点击继续。$/);
  expect(hideClose).toBe(true);
  // Counted once the dialog is open, since reports sent before it don't matter here.
  const before = await records();
  await passes();
  expect(await records()).toBe(before);
  // The recorder kept running behind the open dialog, but the players are told only once.
  expect(pause).toHaveBeenCalledTimes(1);

  dispatch(HomeActions.hideLearnDialog());
  // The button sets the touch time to now, which is what lets the reports go on. Closing the
  // dialog alone would bring it back at the next round.
  actions[0]?.onPress?.();
  await waitUntil(async () => (await records()) > before);
  players.remove();
});

test('a teacher needs no touch for hours: their time is still reported', async () => {
  await studying('13800000001', 3);
  // Twice the limit for a student. The recorder doesn't check the idle time of other roles, so the
  // reports go on and no dialog opens.
  session.group_touch_time = Date.now() - 2 * HOUR;
  await waitUntil(async () => (await records()) > 2);
  expect(readState(({ home }) => home.learnDialog.visible)).toBe(false);
});

test('readers see nothing of a report that fails', async () => {
  // One report is lost, yet more than two requests arrive, and no message has come up for the
  // reader.
  await school.fail('learnRecord', { drop: true });
  await studying('13800000011', 1);
  await waitUntil(async () => (await records()) > 2);
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
});

test('a failed report does not stop the next ones', async () => {
  const complain = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  // The listener throws during the emit, before the dialog is shown, and removes itself first. So
  // the dialog can only come from a later round, which proves that the recorder survived the
  // error.
  const broken = DeviceEventEmitter.addListener(LEARN_TIME_OUT, () => {
    broken.remove();
    throw new Error('a player broke');
  });
  await studying('13800000011', 1);
  session.group_touch_time = Date.now() - HOUR;
  await waitUntil(({ home }) => home.learnDialog.visible);
  expect(complain).toHaveBeenCalledWith('learning time', expect.any(Error));
});

test.each([
  ['a refused visit closes the course, and what was opened from it', 3003118, 'root'],
  ['one that fails otherwise closes nothing', 50001, 'root,course,courseNoticeDetail'],
])('%s', async (_, code, screens) => {
  // The visit is reported from the course screen, and a second screen is opened above it before
  // the answer comes. Code 3003118 is one of those that close the course, so only `root` remains.
  // With 50001 all three screens stay.
  await startAs('13800000011');
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  push('course');
  await screen.findByText('课程');
  // The delay of 100 ms leaves time to open the next screen before the refusal arrives.
  await school.fail('statistics/group/visit', { ms: 100, body: { success: false, code } });
  dispatch(HomeActions.groupVisitRecorder({ group_id: 'art', role_type: 'normal' }));
  push('courseNoticeDetail', { title: '新建公告', mode: 'add' });
  // The reason is shown in both cases, as a report in the background shows none by itself.
  await waitUntil(({ home }) => home.remindSetting.visible);
  expect(openScreenNames()).toBe(screens);
});

describe('media', () => {
  // Waits for the flow to finish and gives its data, or undefined if the request was refused or
  // had no answer.
  const told = async <Data>(action: TypedAction<unknown, Data>) => {
    const answer = await dispatchAsync(action);
    return answer?.success ? answer.data : undefined;
  };
  const media = { media_id: 'quote-math-film', video_id: 'quote-math-film' };

  beforeEach(() => startAs('13800000011'));

  test('a recording comes in the form that every phone can play, other files as they are', async () => {
    const address = (quote_id: string) => told(HomeActions.getCloudFileUrl({ quote_id }));
    expect(await address('quote-math-talk')).toMatchObject({ url: expect.stringMatching(/format=wav$/) });
    expect(await address('quote-math-plan')).toMatchObject({ url: expect.stringMatching(/quote-math-plan$/) });
  });

  test('a video opens where the user left it', async () => {
    // The user stopped at 42 of 120, and has watched 30 of it.
    const watched = { media_type: 1, duration: 120, played: 42, watched_duration: 30, group_id: 'math' };
    await told(HomeActions.uploadVideoDuration({ ...media, ...watched }));
    const open = (needRecord?: boolean) => told(HomeActions.getVideoInfo({ ...media, needRecord }));
    const play = { play_auth: expect.any(String) };
    expect(await open(true)).toMatchObject({ play, record: { played: 42, watched_duration: 30 } });
    // Without `needRecord` the record isn't asked for, and the key is missing rather than
    // undefined.
    expect(Object.keys((await open()) ?? {})).toEqual(['play']);
    // The record is refused once and then lost on the line. Either way the video still opens, only
    // without a position.
    for (const trouble of [{ body: { success: false, code: 60004 } }, { drop: true, times: 2 }]) {
      await school.fail('vod/duration', trouble);
      expect(await open(true)).toEqual({ play: expect.objectContaining(play) });
    }
  });

  describe('the newest position in a video is kept', () => {
    // `played` is a position, of which the newest counts, while `watched_duration` is the time
    // since the last report and adds up.
    const watch = (played: number, watched_duration: number) =>
      told(
        HomeActions.uploadVideoDuration({
          ...media,
          media_type: 1,
          duration: 120,
          group_id: 'math',
          played,
          watched_duration,
        }),
      );
    const posts = async () => (await school.requests('vod/duration')).length;
    const record = async () => (await HomeApi.video_record(media)) as { data?: object };

    test('when the report of an earlier one is slow', async () => {
      // The first report hangs for 400 ms while the second is already made. The position is 42,
      // and the watched time 2 + 3 = 5, both before the answers are in and afterwards.
      await school.delay('vod/duration', 400);
      const reports = [watch(2, 2), watch(42, 3)];
      await waitUntil(posts);
      // Opening the video again doesn't wait for the reports.
      expect(await getVideoRecordInfo(media)).toMatchObject({ played: 42, watched_duration: 5 });
      await Promise.all(reports);
      expect((await record()).data).toMatchObject({ played: 42, watched_duration: 5 });
    });

    test('when several reports fail in a row', async () => {
      // Both failures leave the app with the position 42 and the time 5. The next report brings
      // the lost time along: the school ends up with 43 and 5 + 1 = 6.
      await school.fail('vod/duration', { status: 502, body: '<html>', times: 2 });
      await Promise.all([watch(2, 2), watch(42, 3)]);
      expect(await getVideoRecordInfo(media)).toMatchObject({ played: 42, watched_duration: 5 });
      await watch(43, 1);
      expect((await record()).data).toMatchObject({ played: 43, watched_duration: 6 });
    });

    test('when its report is lost, and the video is closed once the line is back', async () => {
      await school.fail('vod/duration', { status: 502, body: '<html>' });
      await watch(42, 3);
      // No new position is reported after this, so the second request can only be the lost one
      // sent again.
      markStale();
      await waitUntil(async () => (await posts()) === 2);
      await waitForIdle();
      expect((await record()).data).toMatchObject({ played: 42, watched_duration: 3 });
    });
  });

  test('the learning time in a course is the sum of its parts', async () => {
    dispatch(HomeActions.getStudyLearnLength({ group_id: 'math', user_id: '1004' }));
    expect(await waitUntil(({ home }) => home.studyLength.duration)).toBe(87);
  });
});
