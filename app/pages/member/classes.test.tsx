/*
 * Tests the pages for teaching classes: creating, renaming and deleting them, opening a live
 * class, and reacting to changes made elsewhere. openAs starts the app in a course as a given
 * user, and the tests then push a page and press buttons by name. Direct calls to HomeApi play the
 * part of another teacher, and markStale makes the app load again as after a reconnect. Results
 * are read from the screen, the open screens and the requests the school received.
 */
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { getRouter, push } from '#/session/navigation';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenIntervals } from '../../../test/timers';

const math = { id: 'math', name: '高等数学', site_id: 'site-math', role: 3 } as Course;

/**
 * The phone number decides who signs in, and the role in the course decides what that user may do.
 */
async function openAs(phone: string, course: Course) {
  const { screen, user } = await openAppInCourse(phone, course);
  // Needs at least one button of that name, but an index past the last one is passed over
  // silently.
  const press = async (name: string, index = 0) => {
    const buttons = await screen.findAllByRole('button', { name });
    const button = buttons[index];
    if (button) await user.press(button);
  };
  return { screen, user, press };
}
/**
 * Leaves out GET requests, so that loading the list doesn't count as a change.
 */
const sent = async (path: string) => (await school.requests(path)).filter(({ method }) => method !== 'GET');

test('a teacher creates a class, renames it and deletes it', async () => {
  const { screen, user, press } = await openAs('13800000001', math);
  push('courseClass');
  await press('新增教学班');
  const field = await screen.findByPlaceholderText('请输入班级名称');
  // The three presses go through the checks in turn: a blank name, then a duplicate of 一班, then
  // 三班, which is accepted.
  await press('完成');
  await waitForToast('班级名称不能为空');
  await user.paste(field, '一班');
  await press('完成');
  await waitForToast('课程内班级名称有重复，请重新编辑班级名称');
  await user.clear(field);
  await user.paste(field, '三班');
  await press('完成');
  await waitForToast('创建班级成功');

  // The new class comes first in the list, so index 0 edits and later deletes it.
  await press('编辑班级');
  const name = await screen.findByPlaceholderText('请输入班级名称');
  await press('确定');
  // Confirming an unchanged name closes the editor without a request.
  expect(await sent('group/class/')).toEqual([]);
  await press('编辑班级');
  // The earlier field has been unmounted, so the new one has to be looked up before typing.
  expect(name).not.toBeOnTheScreen();
  const again = await screen.findByPlaceholderText('请输入班级名称');
  await user.clear(again);
  await user.paste(again, '四班');
  await press('确定');
  await waitForToast('更新班级成功');

  // The second class still has members, which is why it is refused while the empty one can go.
  await press('删除班级', 1);
  await waitForToast('该班级下有成员存在，不支持删除');
  await press('删除班级');
  await screen.findByText('是否确定删除班级"四班"');
  await press('确认');
  await waitForToast('删除班级成功');
  await press('同步课程成员');
  await waitForToast('课程成员同步成功');
});

test('changes by another teacher show after a reconnect, and do not touch a half-typed name', async () => {
  const { screen, user, press } = await openAs('13800000001', math);
  push('courseClass');
  await press('新增教学班');
  const field = await screen.findByPlaceholderText('请输入班级名称');
  // Left unfinished on purpose: the dialog stays open with this text while the list behind it
  // changes.
  await user.paste(field, '四');
  const group_id = 'math';
  await HomeApi.groupClass({ group_id, class_name: '三班' });
  await HomeApi.updateClass({ group_id, class_id: 'math-1', class_name: '甲班' });
  markStale();
  // The list lies behind the open dialog and counts as hidden, so a plain query would not find its
  // rows.
  const hidden = { includeHiddenElements: true };
  for (const name of ['三班', '甲班']) await screen.findByText(name, hidden);
  expect(field.props.value).toBe('四');
});

// Runs once for an ordinary course and once for a MOOC, whose members have a page of their own.
test.each([
  ['courseMember', math],
  ['courseMoocMember', { ...math, id: 'mooc', course_property: '2' }],
] as const)('the page of a class that another teacher has deleted closes: %s', async (route, course) => {
  const group_id = course.id;
  const created = await openAs('13800000001', course).then(() => HomeApi.groupClass({ group_id, class_name: '空班' }));
  const class_id = (created?.success && created.data?.class_id) || '';
  push(route, { item: { group_id, class_id, class_name: '空班' } });
  // The class has to be in the store before it is deleted, so that the page sees it disappear.
  await waitUntil(({ home }) => home.courseClassList.some((known) => known.class_id === class_id));
  await HomeApi.deleteClass({ group_id, class_id });
  markStale();
  await waitForToast('班级"空班"已被删除');
  // Only the root is left, so the page closed itself and nothing else opened.
  expect(openScreenNames()).toBe('root');
});

test('students can only read the classes, which load once', async () => {
  // Intervals of 15 seconds now fire after 10 ms, so polling by the page would show up as extra
  // requests in the count below.
  shortenIntervals(15_000, 10);
  const { screen } = await openAs('13800000011', { ...math, role: 1 });
  push('courseClass');
  await screen.findByText('一班');
  for (const name of ['新增教学班', '同步课程成员', '编辑班级']) {
    expect(screen.queryByRole('button', { name })).toBeNull();
  }
  await waitForIdle();
  expect(await school.requests('group/class/list')).toHaveLength(1);
});

test('a live class opens for at most 500 students, and once if pressed twice', async () => {
  const elective = { id: 'elective', name: '公共选修', role: 3 } as Course;
  const { screen, user, press } = await openAs('13800000001', elective);
  // Both failures are used up by the time the retry button is pressed, so that press loads the
  // classes.
  await school.fail('group/class/list', { status: 500, times: 2 });
  push('courseClassOpen', { item: elective });
  await press('重新加载');
  const choose = async (name: string) => user.press(await screen.findByRole('checkbox', { name }));
  // Choosing everything goes over 500 students. Pressing the same box again clears the choice,
  // which leads to the second message, about choosing a class.
  await choose('二班');
  await choose('全部');
  await press('开启课堂');
  await waitForToast('课堂上限人数500，已选班级总人数超过上限');
  await choose('全部');
  await press('开启课堂');
  await waitForToast('请选择教学班开启课堂');

  await choose('一班');
  // Keeps the first request running while the second press arrives.
  await school.delay('course/openCourse', 200);
  await press('开启课堂');
  await press('开启课堂');
  await waitUntil(() => openScreenNames() === 'root,courseTeacherClass');
  // The screens are compared again after everything has settled, because a second one could open
  // after the first check has passed.
  await waitForIdle();
  expect(openScreenNames()).toBe('root,courseTeacherClass');
  expect((await sent('openCourse'))[0]?.body).toMatchObject({
    class_ids: ['elective-1'],
    parent_id: 'elective-root',
    is_sync_resource: false,
  });
});

test('the classes of a MOOC lead to its own list of members', async () => {
  const { screen, press } = await openAs('13800000001', { ...math, id: 'mooc', course_property: '2' });
  push('courseMoocClass');
  // Index 2 is the third class. Cancelling keeps it, and the test then goes on to another one.
  await press('删除班级', 2);
  await screen.findByText('是否确定删除三班');
  await press('取消');
  await waitForIdle();
  await press('二班');
  await waitUntil(() => getRouter().name === 'courseMoocMember');
  await screen.findByText('李思远');
});

test('classes that fail to load can be retried', async () => {
  const elective = { id: 'elective', name: '公共选修', role: 3 } as Course;
  const { screen, press } = await openAs('13800000001', elective);
  // The longer path limits the failure to the class list of this course.
  await school.fail('group/class/list/elective', { drop: true, times: 2 });
  push('courseClassOpen', { item: elective });
  await screen.findByText('加载失败');
  await press('重新加载');
  await screen.findByRole('checkbox', { name: '一班' });
  // The error has to give way to the classes, and not stay beside them.
  expect(screen.queryByText('加载失败')).toBeNull();
});
