/*
 * Checks which screens open from a course's management menu and its tool menu, depending on the
 * role, the number of members, the kind of course and its end. Each test opens the app in a
 * variant of one mathematics course, presses entries by name and then reads the route or a toast.
 * The limits and the end settings are put straight into the store, so the outcome does not hang on
 * the server's values.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { getRouter, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForToast, waitUntil } from '../../../test/app';

const math = { id: 'math', name: '高等数学', site_id: 'site-math', course_property: '1', member_count: 30 };

/**
 * Role 1 signs in with a phone of its own; other roles share the second one. `course` overrides
 * fields of `math` both while the app opens and in the route's `item`.
 */
async function openMenu(route: 'courseManager' | 'courseTool', course: Partial<Course>) {
  const phone = course.role === 1 ? '13800000011' : '13800000001';
  const item = { ...math, ...course };
  const { screen, user } = await openAppInCourse(phone, item);
  // The server's limits have to load first, or they would replace these.
  await waitUntil(({ home }) => home.courseConfig.group_member_number);
  dispatch(HomeActions.setCourseConfig({ group_member_number: 500, mooc_group_member_number: 1000 }));
  push(route, { item });
  await screen.findByText(route === 'courseManager' ? '课程管理' : '课程工具');
  return { press: async (name: string) => user.press(await screen.findByRole('button', { name })), screen };
}

test('only the settings of a course with too many members can be opened', async () => {
  // 501 members is one more than the limit of 500 set in `openMenu`.
  const { press, screen } = await openMenu('courseManager', { role: 4, member_count: 501 });
  await press('成员管理');
  await screen.findByText(/使得每个课程成员总数不超过500。$/);
  await press('确定');
  expect(getRouter().name).toBe('courseManager');
  await press('课程设置');
  await waitUntil(() => getRouter().name === 'courseSetting');
});

test('a MOOC has a limit and a list of members of its own', async () => {
  // The same 501 members pass here, as the limit for this kind of course is 1000.
  const { press } = await openMenu('courseManager', { role: 4, member_count: 501, course_property: '2' });
  await press('成员管理');
  await waitUntil(() => getRouter().name === 'courseMoocClass');
});

test('students of an ended course can see its members only if the end settings allow it', async () => {
  const { press } = await openMenu('courseManager', { role: 1, end_time: '2020-01-01 00:00:00' });
  await press('班级成员');
  await waitForToast('课程"高等数学"已结课，禁止访问成员');
  // With area 3 in the list, the press that was refused before now opens the members.
  dispatch(HomeActions.setTeamFiledSetting({ can_watch_module: [3] }));
  await press('班级成员');
  await waitUntil(() => getRouter().name === 'courseClass');
});

test.each([
  [1, 'courseStudentAppraise'],
  [4, 'courseTeacherAppraise'],
])('appraisals open for role %i on %s', async (role, page) => {
  const { press } = await openMenu('courseTool', { role });
  await press('评价活动');
  await waitUntil(() => openScreenNames() === `root,courseTool,${page}`);
  expect(getRouter().params).toMatchObject({ item: { id: 'math' } });
});
