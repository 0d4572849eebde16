import { HomeActions } from '#/actions';
import type { ResourceNode, Subgroup } from '#/domain/records';
import { inFolder, nodeOf, rootOf, topOf } from '#/domain/tree';
import { getRouter, push } from '#/session/navigation';
import { put, select } from '#/session/session';
import { openApp, quiet, startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = '13800000001';
const MEMBER = '13800000011';
const OTHER = '13800000012';
const place = { group_id: 'math', schema_id: 'assigned', subgroup_id: 'assigned-1' };
const ROOT = 'assigned-1-root';

const tree = () => select(({ home }) => home.subgroupResources);
const root = () => rootOf(tree())?.id;
const top = () => topOf(tree()).map(({ name }) => name);
const inside = (folder: string) => inFolder(tree(), folder).map(({ name }) => name);

async function openGroup(phone = MEMBER) {
  await startAs(phone);
  put(HomeActions.getResourceInSubgroup(place));
  await until(root);
}

test('loads the resources of a sub-group; others of the course see what it shares', async () => {
  await openGroup();
  expect(top()).toEqual(['小组分工', '参考资料', '怎样证明夹逼定理？']);
  expect(inside('group-sources')).toEqual(['极限的历史.pdf']);
  await startAs(OTHER);
  put(HomeActions.getResourceInSubgroup(place));
  await until(() => top().length === 1);
  expect(top()).toEqual(['小组分工']);
});

test('drops resources that arrive after another sub-group was opened', async () => {
  await startAs(TEACHER);
  await school.delay('queryNodes', 100);
  put(HomeActions.setCurrentSubGroup({ id: 'assigned-1' } as Subgroup));
  put(HomeActions.getResourceInSubgroup(place));
  while (!(await school.requests('queryNodes')).length);
  put(HomeActions.setCurrentSubGroup({ id: 'assigned-2' } as Subgroup));
  put(HomeActions.getResourceInSubgroup({ ...place, subgroup_id: 'assigned-2' }));
  await until(root);
  await quiet();
  expect(root()).toBe('assigned-2-root');
});

test('creates folders with names of their own, at the top and in folders', async () => {
  await openGroup();
  const create = (parent_id: string) =>
    put(
      HomeActions.createSubResourceInSubgroup({
        ...place,
        parent_id,
        node: { name: '新建文件夹', type: 1 },
      }),
    );
  create(ROOT);
  await until(() => top().includes('新建文件夹'));
  create(ROOT);
  await until(() => top().includes('新建文件夹(1)'));
  create('group-sources');
  await until(() => inside('group-sources').includes('新建文件夹'));
});

test('renames, shares and deletes; the teacher decides what is shared', async () => {
  await openGroup();
  put(HomeActions.putSubResourceInSubgroup({ ...place, node_id: 'group-paper', name: '历史.pdf' }));
  await until(() => inside('group-sources').includes('历史.pdf'));
  const share = () =>
    put(HomeActions.shareSubResourceInSubgroup({ ...place, node_id: 'group-plan', is_shared: false }));
  share();
  await toast('没有权限。');

  await openGroup(TEACHER);
  share();
  await until(() => nodeOf(tree(), 'group-plan')?.is_shared === false);
  put(HomeActions.delSubResourceInSubgroup({ ...place, node_id: 'group-paper' }));
  await until(() => !inside('group-sources').length);
  put(HomeActions.delSubResourceInSubgroup({ ...place, node_id: 'group-sources' }));
  await until(() => !top().includes('参考资料'));
});

test('closes the form of a new discussion, and the choice of a folder after a move', async () => {
  await startAs(MEMBER);
  const { screen } = await openApp();
  await screen.findByText('我的课程');
  put(HomeActions.getResourceInSubgroup(place));
  await until(() => top().length);

  push('courseCreateDiscuss', { isSubGroup: true, parent_id: 'group-root' });
  await until(() => getRouter().name === 'courseCreateDiscuss');
  const start_time = new Date().toISOString();
  const node = { name: '讨论', type: 8, description: '', open_anonymous_mode: false, start_time, end_time: start_time };
  put(HomeActions.createSubResourceInSubgroup({ ...place, parent_id: ROOT, node }));
  await until(() => top().includes('讨论'));
  expect(getRouter().name).not.toBe('courseCreateDiscuss');

  const item = nodeOf(tree(), 'group-plan') as ResourceNode;
  push('courseSubResourceMove', {
    item,
    subgroupInfo: { id: 'assigned-1', group_id: 'math', subgroup_schemas_id: '' },
  });
  await until(() => getRouter().name === 'courseSubResourceMove');
  const move = { ...place, node_ids: ['group-plan'], parent_id: 'group-sources', from_parent_id: ROOT };
  await school.fail('moveResource', { drop: true });
  put(HomeActions.moveSubResourceInSubgroup(move));
  await toast('网络请求失败，请检查网络！');
  expect(getRouter().name).toBe('courseSubResourceMove');
  put(HomeActions.moveSubResourceInSubgroup(move));
  await until(() => inside('group-sources').includes('小组分工'));
  expect(getRouter().name).not.toBe('courseSubResourceMove');
});

test.each([
  [MEMBER, 1, 'student'],
  [TEACHER, 3, 'teacher'],
])('loads the tasks of a sub-group as %s sees them', async (phone, loginRole, view) => {
  await startAs(phone);
  put(HomeActions.getSubgroupTasks({ group_id: 'math', subgroup_id: 'assigned-1', loginRole }));
  const task = await until(({ home }) => home.subgroupTasks[0]);
  expect(task).toMatchObject({ name: '小组项目', _formatKey: view, _assignTypeText: '小组合作' });
});
