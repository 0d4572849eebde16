/*
 * Tests the resources of a sub-group through the whole app: adding, moving, renaming, sharing and
 * deleting, for several roles and after the end of the course. Presses go through the interface,
 * while direct calls of HomeApi play the part of other users, whose changes the store doesn't know
 * yet. Results are checked on the screen, in the store and in the requests that the test school
 * received.
 */
import { screen } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import type { Course, Subgroup } from '#/domain/records';
import { childrenOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { getRouter, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

const TEACHER = '13800000001';
const MEMBER = '13800000011';
const subgroup: Subgroup = { id: 'assigned-1', group_id: 'math', subgroup_schemas_id: 'assigned' };
const group_id = 'math';

/** Opens a sub-group on the tab with its resources. */
async function open(phone: string, role: number, course: Partial<Course> = {}) {
  const { user } = await openAppInCourse(phone, { id: group_id, creator: '1001', role, ...course });
  push('courseGroupDetail', { item: subgroup });
  /** Many names begin with an icon. The last match is the topmost one. */
  const press = async (text: string) => {
    // Allows one character from U+E000 upwards, where icon fonts keep their glyphs, and spaces
    // after it. The rest has to match in full, so 分工 doesn't match 小组分工. The text becomes part of
    // the pattern, which is why brackets in names need a backslash.
    const name = new RegExp(`^[\\ue000-\\u{10ffff}]?\\s*${text}$`, 'u');
    await user.press((await screen.findAllByRole('button', { name })).at(-1) as never);
  };
  // The menu button of a resource is labelled with its name and 更多.
  const choose = async (name: string, entry: string) => {
    await press(`${name} 更多`);
    await press(entry);
  };
  return { user, press, choose };
}
/**
 * Reads the store instead of the screen, where names from covered screens could be found as well.
 */
const namesIn = (folder: string) =>
  readState(({ home }) => childrenOf(home.subgroupResources, folder).map(({ name }) => name));
const count = async (path: string) => (await school.requests(path)).length;

test('a member can add folders, and move one, but not into itself', async () => {
  const { press, choose } = await open(MEMBER, 1);
  // The same steps run twice. The second folder gets (1) after its name, since the first one
  // already has the plain name.
  for (const name of ['新建文件夹', '新建文件夹(1)']) {
    await press('新增');
    await press('文件夹');
    await screen.findByText(name);
  }
  await choose('参考资料', '移动到');
  await waitUntil(() => getRouter().name === 'courseSubResourceMove');
  // Opens the very folder that is to be moved, so that 移动到此 would put it into itself.
  await press('参考资料');
  await press('移动到此');
  await waitForToast('您不能把文件夹移动到它的子文件夹中');
  await press('上一步');
  await press('新建文件夹\\(1\\)');
  await press('移动到此');
  await waitForToast('移动成功');
  // One folder has left the root after two were added. With three resources at the start, that
  // makes 3 + 2 - 1 = 4.
  await waitUntil(() => getRouter().name === 'courseGroupDetail' && namesIn('assigned-1-root').length === 4);
  await press('新建文件夹\\(1\\)');
  await press('参考资料');
  await screen.findByText('极限的历史.pdf');
});

test('pressing a resource that was deleted meanwhile removes it from the list, also in a folder', async () => {
  const { press } = await open(MEMBER, 1);
  await screen.findByText('参考资料');
  const place = { group_id, subgroup_schemas_id: 'assigned', subgroup_groups_id: 'assigned-1' };
  // Deleted behind the app's back, so the row is still there to be pressed.
  await HomeApi.delSubgroupResource({ ...place, node_id: 'group-plan' });
  await press('小组分工');
  await waitUntil(() => !namesIn('assigned-1-root').includes('小组分工'));
  expect(getRouter().name).toBe('courseGroupDetail');

  await press('参考资料');
  await screen.findByText('极限的历史.pdf');
  await HomeApi.delSubgroupResource({ ...place, node_id: 'group-paper' });
  await press('极限的历史.pdf');
  await screen.findByText('暂无数据');
  // The folder is empty now but still exists, so its screen stays open.
  expect(getRouter().name).toBe('courseSubFolder');
});

test('deleting a folder warns of new files in it; renames by others show, and a deleted folder closes', async () => {
  const { press, choose } = await open(TEACHER, 3);
  const place = { group_id, subgroup_schemas_id: 'assigned', subgroup_groups_id: 'assigned-1' };
  // Only opens the question. The new file is added while it is waiting for an answer.
  await choose('参考资料', '删除');
  const folder = { ...place, parent_id: 'group-sources', type: 1, resource: {} };
  await HomeApi.addSubgroupResource({ ...folder, name: '新的' });
  // The first 是 deletes nothing yet: the tree is loaded again, and the file found in it leads to a
  // second question. 否 then keeps the folder for the steps below.
  await press('是');
  await screen.findByText(/其中刚放入了《新的》/);
  await press('否');

  await HomeApi.updateSubgroupResource({ group_id, node_id: 'group-plan', name: '新的分工' });
  const content = JSON.stringify({ group_name: '改名的组' });
  await HomeApi.updateSubgroupGroup({ group_id, subgroup_schemas_id: 'assigned', id: 'assigned-1', content });
  // Makes the app load its data again, as no event has told it of the two new names.
  markStale();
  for (const text of ['新的分工', '改名的组']) await screen.findByText(text);

  await press('参考资料');
  await waitUntil(() => getRouter().name === 'courseSubFolder');
  // This time the folder whose screen is open is deleted, so after the reload the screen has to
  // close and lead back to the sub-group.
  await HomeApi.delSubgroupResource({ ...place, node_id: 'group-sources' });
  markStale();
  await waitForToast('文件夹《参考资料》已被删除');
  expect(getRouter().name).toBe('courseGroupDetail');
});

test('a teacher has to confirm before a shared resource is hidden, but not in folders', async () => {
  const { press, choose } = await open(TEACHER, 3);
  await choose('小组分工', '取消公开');
  await screen.findByText('取消公开后，除该小组成员外的其他学生将不可再查看本资源');
  // Nothing may be sent while the question is still open.
  expect(await count('resource/share')).toBe(0);
  await press('确定');
  await waitUntil(({ home }) => home.subgroupResources.some(({ id, is_shared }) => id === 'group-plan' && !is_shared));

  // In a folder, both directions work without a question: 确定 is never pressed in this loop, yet
  // the store changes.
  await press('参考资料');
  for (const [entry, isShared] of [
    ['公开资源', true],
    ['取消公开', false],
  ] as const) {
    await choose('极限的历史.pdf', entry);
    await waitUntil(({ home }) =>
      home.subgroupResources.some((node) => node.id === 'group-paper' && node.is_shared === isShared),
    );
  }
});

test('after the end of the course, teachers can still rename resources, but not delete them', async () => {
  // An end_time in the past is what makes the course count as ended.
  const { user, press, choose } = await open(TEACHER, 3, { end_time: '2020-01-01 00:00:00' });
  await choose('小组分工', '重命名');
  const field = await screen.findByDisplayValue('小组分工');
  // Adds a forbidden character to the old name. The field stays open after the refusal, so the
  // name can be corrected in it.
  await user.type(field, '|');
  await press('确定');
  await waitForToast('资源名称不能包含\\ / : * ? " < > | 等特殊字符');
  await user.clear(field);
  await user.type(field, '分工');
  await press('确定');
  await screen.findByText('分工');
  await choose('分工', '删除');
  // The refusal comes only after the question has been answered, because the handler that checks
  // the end of the course runs last. The count below shows that no request was sent.
  await press('是');
  await waitForToast('课程已经结课，不允许操作');
  expect(await count('delResource')).toBe(0);
});

test('after the end of the course, members can not change resources', async () => {
  const { press, choose } = await open(MEMBER, 1, { end_time: '2020-01-01 00:00:00' });
  await choose('小组分工', '移动到');
  await waitForToast('课程已经结课，不允许操作');
  // The second wait expects the same words, so the first message is cleared lest it be taken for
  // the second.
  dispatch(HomeActions.setRemindModalSetting({ visible: false, content: '', icon: '' }));
  await press('新增');
  await press('笔记');
  await waitForToast('课程已经结课，不允许操作');
  expect([getRouter().name, await count('addResource')]).toEqual(['courseGroupDetail', 0]);
});

test('a supervisor sees resources that are not shared, without their menus', async () => {
  await open('13800000021', 5);
  await screen.findByText('参考资料');
  // The resources themselves are visible; only the buttons for their menus are missing.
  expect(screen.queryByRole('button', { name: '参考资料 更多' })).toBeNull();
});

test('resources can only be added once the list has loaded, and not by visitors', async () => {
  // While the tree can't be loaded, there is no root folder and hence no bar with 新增.
  await school.fail('queryNodes', { drop: true, times: 2 });
  const { press } = await open(MEMBER, 1);
  await screen.findByText('加载失败');
  expect(screen.queryByText('新增')).toBeNull();
  await press('重新加载');
  await screen.findByText('新增');
  // Changes the role while the list is open. The bar and the menus have to vanish without a new
  // visit to the screen.
  dispatch(HomeActions.setCourse({ id: group_id, role: 7 } as Course));
  await waitUntil(() => !screen.queryByText('新增'));
  expect(screen.queryByRole('button', { name: '小组分工 更多' })).toBeNull();
  await waitForIdle();
});
