import { HomeActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { ask, put, select } from '#/session/session';
import { quiet, startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';

test('loads the courses that somebody studies, with their teachers only', async () => {
  await startAs('13800000011');
  put(HomeActions.getTeamStudentList({ time_flag: 1 }));
  const course = await until(({ home }) => home.courseStuList.find(({ name }) => name === '高等数学'));
  expect(course.teachers).toEqual([{ role: 3, nickname: '王老师' }]);
});

test('keeps the list that is showing when the school refuses to send a new one', async () => {
  await startAs('13800000001');
  put(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  const before = await until(({ home }) => home.courseTeachList.length && home.courseTeachList);

  await school.fail('group/teacher/groups', { body: { success: false, code: 50001, message: '' } });
  put(HomeActions.getTeamTeacherList({ time_flag: 3 }));
  await toast('没有权限。');
  expect(await until(({ home }) => home.courseTeachList)).toBe(before);
  expect(await until(({ home }) => home.teamTimeFlag)).toBe(1);
});

const names = () => select(({ home }) => home.courseVisitList).map(({ name }) => name);

test('remembers the courses that somebody looked at, page by page', async () => {
  await startAs('13800000011');
  for (const group_id of ['art', 'english', 'math']) await HomeApi.groupVisit({ group_id, role_type: 'normal' });
  put(HomeActions.getTeamVisitList({ pageSize: 2 }));
  await until(() => names().length === 2);
  put(HomeActions.getTeamVisitList({ pageNum: 2, pageSize: 2 }));
  await until(() => names().length > 2);
  expect(names().slice(0, 3)).toEqual(['高等数学', '大学英语', '西方艺术史']);
});

test('a list that starts over drops the page that was still coming', async () => {
  await startAs('13800000011');
  await school.delay('group/myVisited', 100);
  put(HomeActions.getTeamVisitList({ pageNum: 2, pageSize: 2 }));
  await until(async () => (await school.requests('group/myVisited')).length);
  put(HomeActions.getTeamVisitList({ pageSize: 2 }));
  await quiet();
  expect(names()).toHaveLength(2);
});

test('shows the courses and counts that were asked for last, whichever answer comes first', async () => {
  await startAs('13800000001');
  await school.fail('mySiteCountNum', { ms: 300, body: { code: 0, result: { t1: 99 } } });
  put(HomeActions.getTeamCountNum());
  await until(async () => (await school.requests('mySiteCountNum')).length);
  put(HomeActions.getTeamCountNum());
  await school.delay('group/teacher/groups', 300);
  const load = (time_flag: number) => ask(HomeActions.getTeamTeacherList({ time_flag }));
  const [overtaken, newest] = await Promise.all([load(1), load(3)]);
  await quiet();
  expect(await until(({ home }) => home.courseTeachList.map(({ name }) => name))).toEqual(['大学物理']);
  expect(newest?.success).toBe(true);
  expect(overtaken).toBe(newest);
  expect(select(({ home }) => home.teamCountNum?.t1)).toBe(5);
});
