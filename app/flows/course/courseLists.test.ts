/*
 * Dispatches the course list actions against the test school and checks what reaches the `home`
 * state. Signing in comes first in each test, and delays or refusals are set up on `school` before
 * the request they are meant for. Since `dispatch` does not wait for an answer, results are read
 * through waits on the state, on toasts or on the app becoming idle.
 */
import { HomeActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { whileWaiting } from '#/session/sending';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

test('loads the courses that somebody studies, with their teachers only', async () => {
  await startAs('13800000011');
  dispatch(HomeActions.getTeamStudentList({ time_flag: 1 }));
  const course = await waitUntil(({ home }) => home.courseStuList.find(({ name }) => name === '高等数学'));
  expect(course.teachers).toEqual([{ role: 3, nickname: '王老师' }]);
});

test('keeps the list that is showing when the school refuses to send a new one', async () => {
  await startAs('13800000001');
  dispatch(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  // `length && list` gives 0 while the list is empty, so the wait goes on until courses are there.
  // The array itself is kept for the identity check below.
  const before = await waitUntil(({ home }) => home.courseTeachList.length && home.courseTeachList);

  await school.fail('group/teacher/groups', { body: { success: false, code: 50001, message: '' } });
  await whileWaiting(() => dispatchAsync(HomeActions.getTeamTeacherList({ time_flag: 3 })));
  await waitForToast('没有权限。');
  // `toBe` compares references, so replacing the list with an equal copy would fail too. The flag
  // has to stay 1 because it describes the list still showing, not the refused request for 3.
  expect(await waitUntil(({ home }) => home.courseTeachList)).toBe(before);
  expect(await waitUntil(({ home }) => home.teamTimeFlag)).toBe(1);
});

const names = () => readState(({ home }) => home.courseVisitList).map(({ name }) => name);

test('loads the visited courses page by page', async () => {
  await startAs('13800000011');
  // The visits are awaited one by one to fix their order. The latest comes first in the answer, so
  // art, english, math is expected back as math, english, art.
  for (const group_id of ['art', 'english', 'math']) await HomeApi.groupVisit({ group_id, role_type: 'normal' });
  dispatch(HomeActions.getTeamVisitList({ pageSize: 2 }));
  await waitUntil(() => names().length === 2);
  dispatch(HomeActions.getTeamVisitList({ pageNum: 2, pageSize: 2 }));
  await waitUntil(() => names().length > 2);
  expect(names().slice(0, 3)).toEqual(['高等数学', '大学英语', '西方艺术史']);
});

test('reloading a list drops the next page that is still in flight', async () => {
  await startAs('13800000011');
  await school.delay('group/myVisited', 100);
  dispatch(HomeActions.getTeamVisitList({ pageNum: 2, pageSize: 2 }));
  // Page two must have reached the school before the reload starts, otherwise nothing would be in
  // flight to drop.
  await waitUntil(async () => (await school.requests('group/myVisited')).length);
  dispatch(HomeActions.getTeamVisitList({ pageSize: 2 }));
  await waitForIdle();
  expect(names()).toHaveLength(2);
});

test('shows the answer to the last request, whichever answer comes first', async () => {
  await startAs('13800000001');
  // `fail` also serves to prepare a successful but slow answer. The first count request gets 99
  // after 300 ms and the second gets the ordinary 5, so ending with 99 would mean that the older
  // answer had won.
  await school.fail('mySiteCountNum', { ms: 300, body: { code: 0, result: { t1: 99 } } });
  dispatch(HomeActions.getTeamCountNum());
  await waitUntil(async () => (await school.requests('mySiteCountNum')).length);
  dispatch(HomeActions.getTeamCountNum());
  await school.delay('group/teacher/groups', 300);
  const load = (time_flag: number) => dispatchAsync(HomeActions.getTeamTeacherList({ time_flag }));
  const [overtaken, newest] = await Promise.all([load(1), load(3)]);
  await waitForIdle();
  expect(await waitUntil(({ home }) => home.courseTeachList.map(({ name }) => name))).toEqual(['大学物理']);
  expect(newest?.success).toBe(true);
  // The caller whose request was overtaken receives the very answer of the newer one, so both
  // promises resolve to the same object.
  expect(overtaken).toBe(newest);
  expect(readState(({ home }) => home.teamCountNum?.t1)).toBe(5);
});

test('refused counts end no sign-in, whatever the user is waiting for', async () => {
  await startAs('13800000001');
  // Nine refusals are prepared so that a repeated attempt would be refused as well.
  await school.fail('mySiteCountNum', { status: 401, body: {}, times: 9 });
  await whileWaiting(() => dispatchAsync(HomeActions.getTeamCountNum()));
  expect(session.isLogin).toBe(true);
});
