/*
 * Checks that the app catches up with changes it got no event for. `miss` opens a course, cuts the
 * network, changes the data of the test server and reconnects; the app must then find the
 * difference by itself, close the screens that no longer apply and say why.
 */
import type { Course, Subgroup } from '#/domain/records';
import { push } from '#/session/navigation';
import { readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

const math = { id: 'math', site_id: 'site-math', name: '高等数学', role: 1, course_status: 1 } as Course;
const subgroup = { id: 'assigned-1', group_id: 'math', subgroup_schemas_id: 'assigned', group_name: '第01组' };
const item = { ...subgroup, user_exists: true } as Subgroup;

/** Something happens in the course while the student's phone is offline. */
async function miss(happens: () => Promise<unknown>, open: () => void = () => {}) {
  await openAppInCourse('13800000011', math);
  push('courseDetail', { item: math });
  await waitUntil(({ home }) => home.courseMembers.length);
  open();
  // Loading must be finished before the network goes, so that the app holds the old state and can
  // notice the difference.
  await waitForIdle();
  setNetwork(false);
  await happens();
  setNetwork(true);
}
const enterClass = () => push('courseStudentClass', { item: math, role: 1 });
/** the student's class */
const CLASS = 'math-1';

test.each([
  ['the course', undefined],
  ['its class', enterClass],
])('a student who was removed while offline leaves %s', async (_, open) => {
  // The membership record moves to another group, so the server no longer finds the student in
  // math.
  await miss(() => school.change('members', CLASS, { group_id: 'other' }), open);
  await waitForToast('您已被移出当前课程');
  expect(openScreenNames()).toBe('root');
  await waitForIdle();
  // Checked again after idle: no later toast may have replaced the reason.
  expect(readState(({ home }) => home.remindSetting.content)).toBe('您已被移出当前课程');
});

test('a course that was deleted while the student was offline closes', async () => {
  // With its id changed, the course can't be found under 'math' any more.
  await miss(() => school.change('courses', 'math', { id: 'gone' }));
  await waitForToast('课程《高等数学》已被删除');
  expect(openScreenNames()).toBe('root');
});

test('a student who has become an assistant leaves the class of students', async () => {
  await miss(() => school.change('members', CLASS, { role: 2 }), enterClass);
  await waitForToast('您的身份已变更为助教');
  // The class screen closes because students and staff have different ones, but the course stays
  // open.
  expect(openScreenNames()).toBe('root,courseDetail');
  expect(readState(({ home }) => home.course.role)).toBe(2);
});

test.each([
  [
    'was deleted',
    () => school.change('subgroups', 'assigned-1', { id: 'gone' }),
    '小组第01组已被删除 - 来自课程<高等数学>',
  ],
  [
    'went with its schema',
    () => school.change('subgroupSchemas', 'assigned', { id: 'gone' }),
    '分组方案学习小组已被删除 - 来自课程<高等数学>',
  ],
])('a group that %s closes', async (_, happens, text) => {
  await miss(happens, () => push('courseGroupDetail', { item }));
  await waitForToast(text);
  expect(openScreenNames()).toBe('root,courseDetail');
});
