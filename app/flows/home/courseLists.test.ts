/*
 * Runs the lists of courses studied and taught against the test school, and checks what a load
 * puts into the store and what a refusal leaves there.
 */
import { HomeActions } from '#/actions';
import { put } from '#/session/session';
import { startAs, toast, until } from '../../../test/app';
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
  // `toBe` compares identity, so even an equal list fetched anew would fail. The flag must read 1,
  // not the refused 3, since the list showing was loaded with 1.
  expect(await until(({ home }) => home.courseTeachList)).toBe(before);
  expect(await until(({ home }) => home.teamTimeFlag)).toBe(1);
});
