/*
 * Drives the member list, the page of one member and the paged list of a MOOC through the running
 * app, and checks what the user sees, what was sent and what the school then holds. Each test
 * opens the app inside a course with a given role, and nearly all go on by `push` and presses.
 * Direct calls of `HomeApi` play another teacher: they change the school without a dispatch, so an
 * open screen learns of it only through `markStale`, a dispatched message or its own next request.
 * Delays and failures are set just before the request they are meant to hit.
 */
import { fireEvent, waitFor } from '@testing-library/react-native';
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
/**
 * In these tests role 1 is a student, 2 an assistant, 4 a teacher and 3 the creator, so a higher
 * number doesn't mean more rights.
 */
const course = (role: number, change: Partial<Course> = {}) => ({ id: group_id, name: '高等数学', role, ...change });

async function openAs(phone: string, open: Partial<Course>) {
  const { screen, user, press } = await openAppInCourse(phone, open);
  return { screen, user, press };
}
const openAllMembers = () => push('courseMember', { item: { group_id }, is_all: true, title: '成员列表' });
/**
 * The bodies of all requests to a path so far, oldest first. Where an earlier request may be among
 * them, a test looks at the last one only.
 */
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);
/**
 * Asks the school and not the store, so it proves that a change was saved. It gives undefined both
 * if the request fails and if the member is gone.
 */
const memberNow = async (id: string) => {
  const answer = await HomeApi.queryMembers({ group_id });
  return answer?.success ? answer.data.find(({ user_id }) => user_id === id) : undefined;
};

test('students can be moved to a new class; the selection ends when no students are left', async () => {
  const { screen, user, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await screen.findByText('( 1 / 4 )');
  await press('选择');
  // Selecting narrows the list from four people to the two students, which is why the assistant
  // disappears.
  await screen.findByText('( 0 / 2 )');
  expect(screen.queryByText('李助教')).toBeNull();
  await press('移动到');
  await waitForToast('请选择成员');
  pop();

  // This time the list is that of one class, so students who are moved out of it vanish. That
  // empties it at the end.
  push('courseMember', { item: { class_id: 'math-1', class_name: '一班', group_id }, title: '一班' });
  await press('选择');
  await user.type(await screen.findByPlaceholderText('请输入：姓名/学号'), 's001');
  await waitUntil(() => !screen.queryByText('林小红'));
  await press('全选');
  await press('移动到');
  await screen.findByText('已选中2个人');
  await press('移动到此');
  // Like the members before, the class has to be chosen first. A class created in the dialog is
  // ticked like any other.
  await waitForToast('请选择班级');
  await press(/新建班级/);
  await user.paste(await screen.findByPlaceholderText('请输入班级名称'), '三班');
  await press('完成');
  await waitForToast('创建班级成功');
  await press('三班', 'checkbox');
  await press('移动到此');
  await waitForToast('设置成员成功');
  await screen.findByText('( 0 / 0 )');
  expect(screen.queryByRole('button', { name: /移动到|选择/ })).toBeNull();
});

test('a selected student whom another teacher moves stays selected', async () => {
  const { screen, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('选择');
  await press('陈小明', 'checkbox');
  // Makes sure that the class isn't shown yet, so that finding it below proves that the list has
  // loaded again.
  expect(screen.queryByText(/班级：二班/)).toBeNull();
  await HomeApi.memberMoveToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004'] });
  markStale();
  await screen.findByText(/班级：二班/);
  expect(screen.getByRole('checkbox', { name: '陈小明' })).toBeChecked();
  await press('林小红', 'checkbox');
  await press('移动到');
  await press('一班', 'checkbox');
  await press('移动到此');
  await waitForToast('设置成员成功');
  // 1004 was ticked before the reload and 1005 after it. Both are sent, so the selection outlives
  // the records it was made from.
  expect((await sent('member/to_class')).at(-1)).toMatchObject({ user_ids: ['1004', '1005'] });
});

test('the page of a member shows changes by other teachers', async () => {
  const { screen, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('陈小明');
  await screen.findByDisplayValue('陈小明');
  await HomeApi.updateMember({ group_id, member_id: '1004', nickname: '陈明', ban: 1 });
  await HomeApi.memberMoveToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004'] });
  // Name, mute and class have all changed by now, so one reload has to bring all three to the open
  // page.
  markStale();
  await screen.findByDisplayValue('陈明');
  await screen.findByText('二班');
  expect(screen.getByLabelText('成员禁言').props.on).toBe(true);
});

test('if the members fail to load, no count is shown', async () => {
  const { screen } = await openAs('13800000001', course(3));
  // Two failures each, so that a second attempt fails as well and the error stays on the screen.
  await school.fail('group/class/list', { drop: true, times: 2 });
  await school.fail('group/queryMembers', { drop: true, times: 2 });
  openAllMembers();
  await screen.findByText('重新加载');
  // A count such as ( 0 / 0 ) would pass off a failed load as an empty course.
  expect(screen.queryByText(/^\( /)).toBeNull();
});

test.each([
  ['students', '13800000011', 1, {}],
  ['staff of a course that is over', '13800000001', 3, { end_time: '2020-01-01 00:00:00' }],
])('%s can only read the list', async (_, phone, role, change) => {
  const { screen } = await openAs(phone, course(role, change));
  openAllMembers();
  // The missing buttons prove something only once the members are there; while the list loads they
  // could be missing anyway.
  await screen.findByText('林小红');
  for (const name of ['选择', '添加新成员']) expect(screen.queryByRole('button', { name })).toBeNull();
});

test('an assistant becomes a student, moves to another class, becomes a teacher, then the creator', async () => {
  const { screen, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('李助教');
  const choose = async (role: string) => {
    await press(/^身份设置/);
    await press(role, 'radio');
  };
  // An assistant who becomes a student needs a class. There are several here, so `chooseRole`
  // opens the class dialog instead of a plain confirmation.
  await choose('学生');
  await screen.findByText('选择教学班');
  await press('确定');
  await waitForToast('请选择班级');
  await press('二班', 'radio');
  await press('确定');
  await waitForToast('设置成功');
  await press(/^班级/);
  await press('一班', 'radio');
  await press('确定');
  await waitForToast('设置成员成功');
  expect((await memberNow('1002'))?.class_id).toBe('math-1');

  await choose('教师');
  // No class is asked for on the way from student to teacher: the warning is confirmed with 确认,
  // and the current class is sent along.
  await press('确认');
  await press('课程转让');
  await press('确定');
  await waitForToast('课程转让成功');
  await waitUntil(() => openScreenNames() === 'root,courseMember');
  // The two swap places: the member gets role 3, and the user drops to 4 in the open course too.
  expect((await memberNow('1002'))?.role).toBe(3);
  expect(readState(({ home }) => home.course.role)).toBe(4);
});

test('if the classes fail to load, nobody becomes a student without a class', async () => {
  const { press } = await openAs('13800000001', course(3));
  // Opens the page without the list, so the classes have not been loaded by it and `chooseRole`
  // has to ask for them. That request is the one that fails.
  push('courseMemberDetail', { item: { user_id: '1002', group_id, nickname: '李助教', role: 2 } });
  await school.fail('group/class/list', { drop: true, times: 2 });
  await press(/^身份设置/);
  await press('学生', 'radio');
  await waitForToast('网络请求失败，请检查网络！');
  // Without this wait, a request that is sent a little later would escape the check for an empty
  // list.
  await waitForIdle();
  expect(await sent('group/updateRole')).toEqual([]);
});

test('an assistant sees masked contact data, and can give no role above assistant', async () => {
  const { screen, press } = await openAs('13800000002', course(2));
  openAllMembers();
  await press('陈小明');
  await screen.findByText('13******011');
  await press(/^身份设置/);
  await screen.findByRole('radio', { name: /学生/ });
  // What is offered depends on the member: for this student even 助教 is missing, while for the
  // assistant below 助教 is there but 教师 is not.
  expect(screen.queryByRole('radio', { name: /助教/ })).toBeNull();
  await press(/学生/, 'radio');
  pop();

  await press('李助教');
  await press(/^身份设置/);
  await screen.findByRole('radio', { name: /助教/ });
  expect(screen.queryByRole('radio', { name: /教师/ })).toBeNull();
});

test('a name typed just before the screen closes is saved, once, and shows in the list', async () => {
  const { screen, user, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('陈小明');
  const field = await screen.findByPlaceholderText('请输入姓名');
  await user.clear(field);
  await waitForToast('姓名不能为空');
  // These are 17 characters. The field keeps the first 16, so the name that is saved ends in 六.
  await user.type(field, '一二三四五六七八九十一二三四五六七');
  await screen.findByText('姓名不能超过16个字符');
  await school.delay('group/updateMember', 100);
  // Asks for the list before the name is saved. Its answer may still carry the old name, which
  // must not replace the new one in the list.
  dispatch(HomeActions.getGroupMembers({ group_id }));
  pop();
  await screen.findByText('一二三四五六七八九十一二三四五六');
  await waitForIdle();
  expect(await sent('group/updateMember')).toHaveLength(1);
});

test('of two names given at once the last one wins; the page of a removed member closes', async () => {
  const { screen, user, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('陈小明');
  const field = await screen.findByPlaceholderText('请输入姓名');
  // A load that is still running could otherwise bring 陈明 into the field, and the typed character
  // would be added to that name instead.
  await waitForIdle();
  await HomeApi.updateMember({ group_id, member_id: '1004', nickname: '陈明' });
  // The field still holds 陈小明, so this makes 陈小明二. Typing ends with a blur, which starts the
  // saving.
  await user.type(field, '二');
  await waitForToast('修改成功');
  expect((await memberNow('1004'))?.nickname).toBe('陈小明二');

  await HomeApi.deleteMember({ group_id, member_id: '1004' });
  const msgBody = { group: { id: group_id }, content: { id: '1004' } };
  // The message makes the page load its member again. Nobody is found, so `useMember` closes the
  // page and shows the toast.
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.memberRemoved, msgBody }));
  await waitForToast('该成员已不在课程中');
  await waitUntil(() => openScreenNames() === 'root,courseMember');
});

test('changing a role does not undo a move to another class by another teacher', async () => {
  const { press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('陈小明');
  await press(/^身份设置/);
  await press('教师', 'radio');
  // The move falls between the choice of the role and its confirmation, when the page still holds
  // the old class. `giveRole` loads the member before sending, so math-2 goes along with the role.
  await HomeApi.memberMoveToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004'] });
  await press('确认');
  await waitForToast('设置成功');
  expect(await memberNow('1004')).toMatchObject({ role: 4, class_id: 'math-2' });
});

test('a member is muted and removed after a confirmation', async () => {
  const { screen, press } = await openAs('13800000001', course(3));
  openAllMembers();
  await press('陈小明');
  const mute = await screen.findByLabelText('成员禁言');
  await fireEvent(mute, 'valueChange', true);
  await screen.findByText('是否确认禁言陈小明？');
  // Only one request fails. The switch has turned on at once and must go back to off; the second
  // try then gets through.
  await school.fail('group/updateMember', { drop: true });
  await press('确定');
  await waitForToast('网络请求失败，请检查网络！');
  await waitFor(() => expect(mute.props.on).toBe(false));
  await fireEvent(mute, 'valueChange', true);
  await press('确定');
  await waitForToast('修改成功');
  expect((await memberNow('1004'))?.ban).toBe(1);
  await press('移出课程');
  await press('确定');
  await waitForToast('移除成功');
  await waitUntil(() => openScreenNames() === 'root,courseMember');
  expect(screen.queryByText('陈小明')).toBeNull();
});

describe('in a MOOC', () => {
  const mooc = (role: number, change: Partial<Course> = {}) =>
    course(role, { id: 'mooc', course_property: '2', ...change });
  const place = { item: { group_id: 'mooc' }, is_all: true };

  test('members load in pages, and students can be selected from several searches', async () => {
    const { screen, user, press } = await openAs('13800000001', mooc(3));
    push('courseMoocMember', place);
    await screen.findByText('（ 1 / 20 ）');
    const first = () => screen.getByText('工号：t001');
    const numbers = () => screen.getAllByText(/^学号/).map(({ children }) => children.join());
    const firstPage = numbers();
    // The event is fired on a row and bubbles up to the list that handles it. Pages hold 20
    // members, so the count goes from 20 to 40 and, with a last page of 5, to 45.
    await fireEvent(first(), 'endReached');
    await screen.findByText('（ 1 / 40 ）');
    expect(numbers().slice(0, firstPage.length)).toEqual(firstPage);
    await school.fail('mooc/queryMembers', { status: 500, times: 2 });
    await fireEvent(first(), 'endReached');
    await user.press(await screen.findByText('重新加载'));
    await screen.findByText('（ 1 / 45 ）');
    // Returning to the list keeps its length and order, though all pages after the removed member have shifted.
    const shown = numbers();
    push('mineAbout');
    await waitUntil(() => openScreenNames() === 'root,courseMoocMember,mineAbout');
    await HomeApi.deleteMember({ group_id: 'mooc', member_id: 'mooc-crowd-2' });
    pop();
    await screen.findByText('（ 1 / 44 ）');
    const remaining = shown.filter((number) => !number.includes('2026010102'));
    expect(numbers().slice(0, remaining.length)).toEqual(remaining);
    const field = screen.getByPlaceholderText('请输入：姓名/学号');
    await press('选择');
    await user.paste(field, '孙一鸣');
    await screen.findByText('（ 0 / 1 ）');
    await press('全选');
    await user.clear(field);
    await user.paste(field, '没有');
    // A search without any hit must not drop the student selected in the search before.
    await screen.findByText('（ 0 / 0 ）');
    await user.clear(field);
    await user.paste(field, '2026010101');
    await press(/赵一鸣/, 'checkbox');
    await press('移动到');
    await screen.findByText('已选中2个人');
    await press('三班', 'checkbox');
    await press('移动到此');
    await waitForToast('设置成员成功');
    // The ids are in the order of selection: 孙一鸣 from the first search, then 赵一鸣 from the last.
    expect(await sent('member/to_class')).toEqual([
      { group_id: 'mooc', to_class_id: 'mooc-3', user_ids: ['mooc-crowd-3', 'mooc-crowd-1'] },
    ]);
    // In this list the moved students stay selected, whereas the class list above ends its
    // selection once it is empty.
    await screen.findByRole('checkbox', { name: /赵一鸣/, checked: true });
  });

  test('全选 also selects members that have not loaded yet', async () => {
    const { screen, press } = await openAs('13800000001', mooc(3));
    push('courseMoocMember', place);
    await screen.findByText('（ 1 / 20 ）');
    await press('选择');
    // Keeps 全选 waiting for further pages while the selection is cancelled and begun again. The
    // late answer must not tick anybody in the new selection.
    await school.delay('mooc/queryMembers', 300);
    await press('全选');
    await press('取消');
    await press('选择');
    await waitForIdle();
    // One of the 20 loaded members is staff, which leaves 19 to select.
    await screen.findByText('（ 0 / 19 ）');
    await screen.findByRole('checkbox', { name: /林小红/, checked: false });
    await school.fail('mooc/queryMembers', { status: 500, times: 2 });
    await press('全选');
    await waitForToast('网络请求失败，请检查网络！');
    await press('全选');
    await screen.findByRole('checkbox', { name: /林小红/, checked: true });
    await press('移动到');
    // All 45 members less the one who is staff, though only the first page had been shown.
    await screen.findByText('已选中44个人');
  });

  // The last column tells whether 添加新成员 is shown. Unlike in the other courses above, staff keep it
  // here after the end of the course.
  test.each([
    ['students', '13800000011', 1, {}, false],
    ['staff of a course that is over', '13800000001', 3, { end_time: '2020-01-01 00:00:00' }, true],
  ])('%s can not select members', async (_, phone, role, change, mayAdd) => {
    const { screen } = await openAs(phone, mooc(role, change));
    push('courseMoocMember', place);
    await screen.findByText('林小红');
    expect(screen.queryByRole('button', { name: '选择' })).toBeNull();
    expect(screen.queryByRole('button', { name: '添加新成员' }) !== null).toBe(mayAdd);
  });
});
