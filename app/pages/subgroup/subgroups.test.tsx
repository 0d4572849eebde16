/*
 * Tests schemas, their groups and their members through the whole app, as a teacher and as a
 * student. Each test opens a course, goes to a screen and presses its way through. Answers that
 * are held back or made to fail on purpose show how the screens handle double taps, retries and
 * changes by others. The recorded requests then prove what was really sent.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type Subgroup, type SubgroupSchema } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = ['13800000001', 3] as const;
const STUDENT = ['13800000011', 1] as const;

/** Opens a course, with its members and classes loaded. */
async function openAs([phone, role]: readonly [string, number], id = 'math') {
  const course = { id, name: '课程', creator: '1001', role } as Course;
  const { screen, user } = await openAppInCourse(phone, course);
  dispatch(HomeActions.getGroupMembers({ group_id: id }));
  dispatch(HomeActions.getClassList({ group_id: id }));
  // Both lists have to be there before a test starts, since screens take members and classes from
  // the store.
  await waitUntil(({ home }) => home.courseMembers.length && home.courseClassList.length);
  const press = async (name: string, role: 'button' | 'checkbox' | 'tab' = 'button') => {
    // Takes the first match, as the same label can occur more than once, for example on each
    // schema.
    const [first] = await screen.findAllByRole(role, { name });
    if (first) await user.press(first);
  };
  const pressText = async (text: string) => user.press(await screen.findByText(text));
  return { course, screen, user, press, pressText };
}
/**
 * The bodies of the requests that change something. Their number shows whether a double tap was
 * sent twice.
 */
const sent = async (path: string) =>
  (await school.requests(path)).filter(({ method }) => method !== 'GET').map(({ body }) => body);

test('a teacher can lock a schema; double tap on 添加分组 adds one group, which can be deleted', async () => {
  const { course, screen, user, press, pressText } = await openAs(TEACHER);
  push('courseGroup', { item: course });
  await press('锁定');
  await screen.findByText('锁定分组方案后，将无法对分组方案进行更改。是否立即锁定？');
  await press('确认');
  await waitForToast('分组方案已锁定');
  await press('自由组队的小组');
  await pressText('添加分组');
  await waitForToast('分组方案已锁定，无法添加小组!');

  await press('解锁');
  // Another teacher was faster.
  await school.fail('updateSubgroupSchema', { body: { success: false, code: 50030, message: '' } });
  await press('确认');
  // The full stop tells this message, which answers the refused request, from 分组方案已锁定 above.
  await waitForToast('分组方案已锁定。');
  await waitForIdle();
  // Once all is quiet, the message is still the same, so nothing that came later has replaced it.
  expect(readState(({ home }) => home.remindSetting.content)).toBe('分组方案已锁定。');
  await press('解锁');
  await press('确认');
  await waitForToast('分组方案已解锁');

  // As if they had failed to load when the course opened.
  dispatch(HomeActions.setGroupMembers({ method: 'get', data: [] }));
  // Holds the answer back, so that the second press comes while the first request is still under
  // way.
  await school.delay('addSubgroup', 200);
  await pressText('添加分组');
  await pressText('添加分组');
  await waitForToast('创建分组成功：第02组');
  await waitForIdle();
  expect(await sent('subgroup/addSubgroup')).toHaveLength(1);
  await pressText('添加分组');
  // Only students count for the limit. There are two of them, and 第01组 and 第02组 already make two
  // groups, so a third is refused.
  await waitForToast('创建小组失败，同一分组方案下小组数量不能超过课程成员数（2个）');
  await user.longPress(await screen.findByRole('button', { name: '第02组' }));
  await press('确定');
  await waitForToast('解散分组成功');
  await waitUntil(() => screen.queryByText('第02组') === null);
});

test('schemas and groups that another teacher has added or renamed show after a reconnect', async () => {
  const { course, screen, press } = await openAs(TEACHER);
  push('courseGroup', { item: course });
  await press('自由组队的小组');
  await screen.findByText('第01组');
  const group_id = 'math';
  const content = JSON.stringify({ title: '改名' });
  // These calls bypass the store, as if someone else had made the changes, so the open screen
  // still shows the old state.
  await HomeApi.updateSubgroupSchema({ group_id, id: 'assigned', content });
  const made = { group_id, creator_id: '1002', subgroup_schemas_id: 'free', group_number: 2, member_counts: 50 };
  await HomeApi.addSubgroup({ ...made, group_name: '新来的组' });
  await HomeApi.addSubgroupSchema({ group_id, creator_id: '1002', title: '新方案', type: 1, group_counts: '2' });
  markStale();
  for (const text of ['改名', '新来的组', '新方案']) await screen.findByText(text);
});

test('students only see their own groups, and can only add groups to free schemas', async () => {
  const { course, screen, press, pressText } = await openAs(STUDENT);
  // The first load of the groups fails, so the student has to press 重新加载 before any appear.
  await school.fail('querySubgroupGroup', { body: { success: false, code: 50001, message: '' } });
  push('courseGroup', { item: course });
  await pressText('重新加载');
  await waitUntil(() => screen.queryByText('重新加载') === null);
  await press('学习小组的小组');
  await screen.findByText('第01组');
  expect(screen.queryByText('第02组')).toBeNull();
  // The open schema is not a free one, so it offers no button to add a group. The button for new
  // schemas and the lock are missing for students altogether.
  for (const text of ['添加分组', '分组方案']) expect(screen.queryByText(text)).toBeNull();
  expect(screen.queryByRole('button', { name: '锁定' })).toBeNull();
  await press('自由组队的小组');
  await pressText('添加分组');
  await waitForToast('创建分组成功：第02组');
  await press('第02组');
  // Checks only the top of the stack, whatever screens lie below it.
  await waitUntil(() => openScreenNames().endsWith('courseGroupDetail'));
});

test('a new schema is validated, created once and listed', async () => {
  const { course, screen, user, press, pressText } = await openAs(TEACHER);
  push('courseGroup', { item: course });
  await pressText('分组方案');
  const title = await screen.findByPlaceholderText('请输入');
  // Nine characters where eight are allowed. The ninth is cut off, as the title in the list and in
  // the request shows.
  await user.paste(title, '一二三四五六七八九');
  await waitForToast('分组方案标题不能超过8个字符');
  await user.type(screen.getByLabelText('小组数量(必填)'), '2');
  // As if they had failed to load when the course opened.
  dispatch(HomeActions.setGroupMembers({ method: 'get', data: [] }));
  await school.delay('addSubgroupSchema', 200);
  await press('确定');
  await press('确定');
  await waitForToast('创建成功');
  await screen.findByText('一二三四五六七八');
  const common = { title: '一二三四五六七八', type: 2, group_id: 'math', creator_id: '1001' };
  // A list with exactly one body: of the two presses on 确定, only one led to a request. The number
  // of groups is sent as the text that was typed.
  expect(await sent('addSubgroupSchema')).toEqual([
    { ...common, group_counts: '2', class_ids: ['math-1'], random_range: 1 },
  ]);
});

describe('the members of a schema', () => {
  const crowd = { id: 'crowd', group_id: 'elective', title: '课堂讨论', lock: 1 } as SubgroupSchema;

  test('can be moved to a new group, and removed from it', async () => {
    const { screen, user, press } = await openAs(TEACHER, 'elective');
    push('courseGroupMember', { item: crowd });
    await screen.findByText('未分组（992）');
    await press('选择');
    await press('移动到');
    // With nobody selected, the move is refused before any group can be chosen.
    await waitForToast('请选择成员');
    // The search also finds longer names that contain the text, such as crowd-1000. That makes
    // three matches, which 全选 selects together.
    await user.paste(screen.getByPlaceholderText('搜索姓名/学号/班级'), 'crowd-100');
    await press('全选');
    await press('移动到');
    await screen.findByText('已选中3个人');
    await press('移动到此');
    await waitForToast('请选择小组');
    await school.delay('addSubgroup', 200);
    // The second press falls into the delay and must not add another group, as the count of
    // requests below confirms.
    await press('+新增小组');
    await press('+新增小组');
    await waitForToast('添加小组成功');
    await press('第10组', 'checkbox');
    await press('移动到此');
    // The three selected members are now in the new group. After one of them is removed, its tab
    // shows 3 - 1 = 2.
    await press('第10组（3）', 'tab');
    expect(await sent('subgroup/addSubgroup')).toHaveLength(1);

    await press('crowd-1000', 'checkbox');
    await press('移除成员');
    await screen.findByText('选中成员将从第10组中移除，移至未分组');
    await press('确定');
    await screen.findByText('第10组（2）');
  });

  test('are deselected when their group is deleted; if one of two requests fails, an error shows', async () => {
    const { screen, press, pressText } = await openAs(TEACHER, 'elective');
    // One request of the roster fails while the other succeeds. Half a roster isn't shown, so the
    // screen offers 重新加载.
    await school.fail('queryMembsersNotInSubgroupSchema', { body: { success: false, code: 50001, message: '' } });
    push('courseGroupMember', { item: crowd });
    await pressText('重新加载');
    await press('第02组（1）', 'tab');
    await press('选择');
    await press('crowd-2', 'checkbox');
    // Puts the group into another schema on the server, so for this roster it is as good as
    // deleted. The app doesn't know of it yet and still shows one selected member.
    await school.change('subgroups', 'crowd-2', { subgroup_schemas_id: 'other' });
    await press('移动到');
    await screen.findByText('已选中1个人');
    // Adding a group makes the roster load again. The selected member's group is missing from it,
    // so the selection drops from 1 to 0.
    await press('+新增小组');
    await screen.findByText('已选中0个人');
    await press('移动到此');
    await waitForToast('请选择成员');
    expect(await sent('subgroup/member/move')).toEqual([]);
    expect(screen.queryByText('移除成员')).toBeNull();
  });
});

test('a sub-group can be renamed, and members added and removed; the next one opens on the same tab', async () => {
  const { screen, user, press } = await openAs(TEACHER);
  // The stored name has the prefix 1_, but the field for the new name shows 第01组 without it.
  const item = { id: 'free-1', group_id: 'math', subgroup_schemas_id: 'free', group_name: '1_第01组', type: 3 };
  push('courseGroupDetail', { item: item as Subgroup });
  await press('修改分组标题');
  const name = await screen.findByDisplayValue('第01组');
  await user.clear(name);
  await user.paste(name, '探索队');
  await press('确定');
  await waitForToast('修改分组成功');
  await screen.findByText('探索队');

  await press('成员', 'tab');
  await press('添加小组成员');
  await press('确定');
  await waitForToast('请先选择待添加的成员!');
  await press('陈小明', 'checkbox');
  await press('林小红', 'checkbox');
  // Leaving with members selected brings up a question first, and 继续填写 keeps the page and the
  // selection.
  await press('返回');
  await press('继续填写');
  await school.delay('member/addMember', 200);
  await press('确定');
  // Pressed while the answer is held back. The page is still there afterwards and has nobody left
  // to offer, since both students have been added.
  await press('返回');
  await screen.findByText('暂无成员可以添加');
  await press('返回');
  await user.longPress(await screen.findByRole('button', { name: '陈小明' }));
  await press('确定');
  await waitForToast('移除组员成功');
  await waitUntil(() => screen.queryByText('陈小明') === null);
  await press('返回');

  // Another sub-group, opened without a press on 成员. That its member shows at once proves that the
  // tab chosen before is kept.
  push('courseGroupDetail', { item: { ...item, id: 'assigned-1', subgroup_schemas_id: 'assigned' } as Subgroup });
  await screen.findByText('陈小明');
  // Removes the member on the server only. The list follows once the event below arrives, which is
  // dispatched by hand here.
  await HomeApi.deleteMember({ group_id: 'math', member_id: '1004' });
  const msgBody = { group: { id: 'math' }, content: { id: '1004' } };
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.memberRemoved, msgBody }));
  await waitUntil(() => screen.queryByText('陈小明') === null);
  await press('任务', 'tab');
  await screen.findByText('小组项目');
  // Going back and opening the second sub-group has left a single detail screen above the root.
  expect(openScreenNames()).toBe('root,courseGroupDetail');
});
