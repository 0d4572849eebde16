/*
 * Runs the flows for the resources and tasks of a sub-group against a simulated school, and checks
 * the stored tree, the toasts and the open screens. Most tests sign somebody in, load the tree of
 * one sub-group and wait for its root. Each change is dispatched without waiting, so the next step
 * starts only when the tree or a toast shows the result. The same steps are repeated under
 * different accounts where the outcome depends on who asks.
 */
import { HomeActions } from '#/actions';
import type { ResourceNode, Subgroup } from '#/domain/records';
import { childrenOf, nodeOf, rootOf, topLevelOf } from '#/domain/tree';
import { getRouter, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = '13800000001';
const MEMBER = '13800000011';
const OTHER = '13800000012';
/**
 * Spread into the actions, which need all three ids to find the sub-group.
 */
const place = { group_id: 'math', schema_id: 'assigned', subgroup_id: 'assigned-1' };
const ROOT = 'assigned-1-root';

const tree = () => readState(({ home }) => home.subgroupResources);
/**
 * Undefined until a tree is there, which makes it usable as a condition for waitUntil.
 */
const root = () => rootOf(tree())?.id;
const top = () => topLevelOf(tree()).map(({ name }) => name);
const inside = (folder: string) => childrenOf(tree(), folder).map(({ name }) => name);

/**
 * Can be called again within a test to go on as somebody else.
 */
async function openGroup(phone = MEMBER) {
  await startAs(phone);
  dispatch(HomeActions.getResourceInSubgroup(place));
  await waitUntil(root);
}

test('loads the resources of a sub-group; others of the course see what it shares', async () => {
  await openGroup();
  expect(top()).toEqual(['小组分工', '参考资料', '怎样证明夹逼定理？']);
  expect(inside('group-sources')).toEqual(['极限的历史.pdf']);
  await startAs(OTHER);
  dispatch(HomeActions.getResourceInSubgroup(place));
  // Waits for the number of nodes and not just for a root: the member's tree had three nodes at
  // the top, the other student gets only one.
  await waitUntil(() => top().length === 1);
  expect(top()).toEqual(['小组分工']);
});

test('drops resources that arrive after another sub-group was opened', async () => {
  await startAs(TEACHER);
  await school.delay('queryNodes', 100);
  dispatch(HomeActions.setCurrentSubGroup({ id: 'assigned-1' } as Subgroup));
  dispatch(HomeActions.getResourceInSubgroup(place));
  // Goes on only when the first request has reached the school, so that its answer really arrives
  // after the switch.
  while (!(await school.requests('queryNodes')).length);
  dispatch(HomeActions.setCurrentSubGroup({ id: 'assigned-2' } as Subgroup));
  dispatch(HomeActions.getResourceInSubgroup({ ...place, subgroup_id: 'assigned-2' }));
  await waitUntil(root);
  // A root may be there while the delayed answer is still on its way. Checking before everything
  // has settled could miss that it replaces the newer tree.
  await waitForIdle();
  expect(root()).toBe('assigned-2-root');
});

test('creates folders with names of their own, at the top and in folders', async () => {
  await openGroup();
  const create = (parent_id: string) =>
    dispatch(
      HomeActions.createSubResourceInSubgroup({
        ...place,
        parent_id,
        node: { name: '新建文件夹', type: 1 },
      }),
    );
  create(ROOT);
  // The first folder has to be in the tree before the second is created, since the second gets its
  // count (1) from the name being taken.
  await waitUntil(() => top().includes('新建文件夹'));
  create(ROOT);
  await waitUntil(() => top().includes('新建文件夹(1)'));
  // No folder of this name exists in here, so it gets no count.
  create('group-sources');
  await waitUntil(() => inside('group-sources').includes('新建文件夹'));
});

test('renames, shares and deletes; the teacher decides what is shared', async () => {
  await openGroup();
  dispatch(HomeActions.putSubResourceInSubgroup({ ...place, node_id: 'group-paper', name: '历史.pdf' }));
  await waitUntil(() => inside('group-sources').includes('历史.pdf'));
  // Sent unchanged by both accounts, so that only the person makes the difference: the member is
  // refused, the teacher succeeds.
  const share = () =>
    dispatch(HomeActions.shareSubResourceInSubgroup({ ...place, node_id: 'group-plan', is_shared: false }));
  share();
  await waitForToast('没有权限。');

  await openGroup(TEACHER);
  share();
  await waitUntil(() => nodeOf(tree(), 'group-plan')?.is_shared === false);
  // Empties the folder first and then deletes it, which covers a file inside a folder as well as a
  // node at the top.
  dispatch(HomeActions.delSubResourceInSubgroup({ ...place, node_id: 'group-paper' }));
  await waitUntil(() => !inside('group-sources').length);
  dispatch(HomeActions.delSubResourceInSubgroup({ ...place, node_id: 'group-sources' }));
  await waitUntil(() => !top().includes('参考资料'));
});

test('closes the form of a new discussion, and the choice of a folder after a move', async () => {
  await startAs(MEMBER);
  const { screen } = await openApp();
  await screen.findByText('我的课程');
  dispatch(HomeActions.getResourceInSubgroup(place));
  await waitUntil(() => top().length);

  push('courseCreateDiscuss', { isSubGroup: true, parent_id: 'group-root' });
  await waitUntil(() => getRouter().name === 'courseCreateDiscuss');
  // One moment serves as start and end, as nothing here depends on the length of the discussion.
  const start_time = new Date().toISOString();
  const node = { name: '讨论', type: 8, description: '', open_anonymous_mode: false, start_time, end_time: start_time };
  dispatch(HomeActions.createSubResourceInSubgroup({ ...place, parent_id: ROOT, node }));
  await waitUntil(() => top().includes('讨论'));
  expect(getRouter().name).not.toBe('courseCreateDiscuss');

  const item = nodeOf(tree(), 'group-plan') as ResourceNode;
  push('courseSubResourceMove', {
    item,
    subgroupInfo: { id: 'assigned-1', group_id: 'math', subgroup_schemas_id: '' },
  });
  await waitUntil(() => getRouter().name === 'courseSubResourceMove');
  const move = { ...place, node_ids: ['group-plan'], parent_id: 'group-sources', from_parent_id: ROOT };
  // Affects one request only: the same move is sent again below and goes through.
  await school.fail('moveResource', { drop: true });
  dispatch(HomeActions.moveSubResourceInSubgroup(move));
  await waitForToast('网络请求失败，请检查网络！');
  // After a failure the screen must stay, so that the user can try again.
  expect(getRouter().name).toBe('courseSubResourceMove');
  dispatch(HomeActions.moveSubResourceInSubgroup(move));
  // The folder's new content proves that the move is done; only then does it make sense to look at
  // the screen.
  await waitUntil(() => inside('group-sources').includes('小组分工'));
  expect(getRouter().name).not.toBe('courseSubResourceMove');
});

// The role travels in the action here, and the same task has to come out with the format key that
// belongs to it.
test.each([
  [MEMBER, 1, 'student'],
  [TEACHER, 3, 'teacher'],
])('loads the tasks of a sub-group as %s sees them', async (phone, loginRole, view) => {
  await startAs(phone);
  dispatch(HomeActions.getSubgroupTasks({ group_id: 'math', subgroup_id: 'assigned-1', loginRole }));
  const task = await waitUntil(({ home }) => home.subgroupTasks[0]);
  expect(task).toMatchObject({ name: '小组项目', _formatKey: view, _assignTypeText: '小组合作' });
});
