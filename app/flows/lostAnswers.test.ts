import { HomeActions } from '#/actions';
import type { Sent } from '#/actions/action';
import type { Course } from '#/domain/records';
import { nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { ask, put, select } from '#/session/session';
import type { HomeState } from '#/state/home';
import { startAs, toast, until } from '../../test/app';
import { school } from '../../test/school';
import { addAnnouncement } from './courseCalls';

const group_id = 'math';
const name = '洛必达法则';
const node = { name, type: 1 };
const scheme = { group_id, title: name, type: 3, creator_id: '1001', group_counts: '2' };
const subgroup = { group_id, group_name: name, subgroup_schemas_id: 'free', creator_id: '1001', group_number: 9 };

beforeEach(async () => {
  await startAs('13800000001');
  put(HomeActions.setCourse({ id: group_id, role: 3 } as Course));
  put(HomeActions.initCourseData({ group_id }));
  put(HomeActions.getDocumentList());
  put(HomeActions.getDocumentTags());
  await until(({ home }) => home.courseResources.length && home.courseClassList.length);
  await until(({ home }) => home.documents.length && home.documentTags.length);
  await until(({ home }) => home.subgroupList.length && home.subgroupList.length === home.subgroupSchemaList.length);
});

const makings: [string, string, () => Promise<unknown>, string][] = [
  [
    'a folder',
    'resource/addResource',
    () => ask(HomeActions.createGroupResource({ group_id, parent_id: 'math-root', node })),
    '资源创建成功',
  ],
  [
    'a document',
    'ta_node/addNode',
    () => ask(HomeActions.createDocument({ parent_id: 'disk-1001', node })),
    '创建成功',
  ],
  [
    'a copy',
    'ta_node/copyNode',
    () => ask(HomeActions.copyDocumentTo({ node_id: 'doc-note', parent_id: 'disk-1001' })),
    '保存成功',
  ],
  ['a tag', 'ta_node/tag', () => ask(HomeActions.createDocumentTag({ name })), '添加标签成功'],
  ['a class', 'group/class', () => ask(HomeActions.createClass({ group_id, class_name: name })), '创建班级成功'],
  ['a scheme', 'addSubgroupSchema', () => ask(HomeActions.addSubgroupSchema(scheme)), '创建成功'],
  ['a sub-group', 'addSubgroup', () => ask(HomeActions.addSubgroup(subgroup)), `创建分组成功：${name}`],
  ['an announcement', 'announcement/v2', () => addAnnouncement({ group_id, content: name }), '发布公告成功'],
];

test.each(makings)('%s that was made is known to be there, though no answer came', async (_, path, make, told) => {
  await school.fail(path, { unheard: true });
  expect(await make()).toMatchObject({ success: true });
  await toast(told);
});

test.each(makings)('%s that the school has not heard of is not told as made', async (_, path, make) => {
  await school.fail(path, { drop: true });
  expect(await make()).toBeUndefined();
  expect(select(({ home }) => home.remindSetting.content)).toBe('网络请求失败，请检查网络！');
});

test.each(makings)('%s is made once, however often it is tried in an outage', async (_, path, make, told) => {
  const { fetch } = globalThis;
  const outage = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    // What changes something gets through; no answer does.
    if (request?.method !== 'GET') await fetch(address, request);
    throw new TypeError('The line is down');
  });
  expect(await make()).toBeUndefined();
  expect(await make()).toBeUndefined();
  outage.mockRestore();
  expect(await make()).toMatchObject({ success: true });
  await toast(told);
  expect((await school.requests(path)).filter(({ method }) => method !== 'GET')).toHaveLength(1);
});

test('what was announced before is no sign that it has been announced again', async () => {
  const announcement = { group_id, content: name };
  await addAnnouncement(announcement);
  const listed = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  const latest = listed?.success ? listed.data.data[0]?.id : undefined;
  await school.fail('announcement/v2', { drop: true });
  expect(await addAnnouncement({ ...announcement, latest })).toBeUndefined();
});

const student = { group_id, member_id: '1004' };
const orders: [string, string, Sent, string][] = [
  [
    'a task is withdrawn',
    'revokePublishRecord',
    HomeActions.cancelTasks({ group_id, activity_node_ids: 'math-homework' }),
    '取消发布成功!',
  ],
  ['a student is muted', 'group/updateMember', HomeActions.updateGroupMember({ ...student, ban: 1 }), '修改成功'],
  ['a student rises', 'group/updateRole', HomeActions.updateMemberRole({ ...student, role: '2' }), '设置成功'],
  [
    'students change classes',
    'member/to_class',
    HomeActions.moveMemberToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004', '1005'] }),
    '设置成员成功',
  ],
  ['a student is removed', 'group/delMember', HomeActions.deleteGroupMember(student), '移除成功'],
  [
    'a course is handed over',
    'changecreator',
    HomeActions.changeGroupCreator({ group_id, target_user_id: '1002' }),
    '课程转让成功',
  ],
];
test.each(orders)('that %s is known to be done, though no answer came', async (_, path, order, told) => {
  await HomeApi.updateRole({ group_id, member_id: '1002', role: '4' });
  await school.fail(path, { drop: true });
  expect(await ask(order)).toBeUndefined();
  await school.fail(path, { unheard: true });
  expect(await ask(order)).toMatchObject({ success: true });
  await toast(told);
});

const { fetch } = globalThis;
afterEach(() => {
  globalThis.fetch = fetch;
});
test.each([
  [
    'a moved document',
    'position/parent',
    HomeActions.moveDocumentTo({ node_id: 'doc-note', from_parent_id: 'disk-1001', parent_id: 'doc-exams' }),
    '转移成功',
  ],
  [
    'a document that is gone for ever',
    'delTrash',
    HomeActions.deleteTrashDocument({ node_ids: ['doc-old'] }),
    '删除成功',
  ],
  ['the end of a share', 'ta_node/share', HomeActions.deleteShareDocument({ node_id: 'doc-shared' }), '取消分享成功'],
  [
    'a favourite',
    'ta_node/collection',
    HomeActions.documentCollect({ node_id: 'doc-reading', resource_node_id: 'doc-reading' }),
    '收藏成功',
  ],
  [
    'a favourite that was dropped',
    'ta_node/collection',
    HomeActions.deleteDocumentCollect({ collection_id: 'collection-1' }),
    '取消收藏成功',
  ],
  ['a new tag', 'ta_node/tag', HomeActions.createDocumentTag({ name }), '添加标签成功'],
  ['a renamed tag', 'tags/tag', HomeActions.updateDocumentTag({ id: 'tag-1', name }), '修改成功'],
  ['a deleted tag', 'tags/tag', HomeActions.deleteDocumentTag({ id: 'tag-1' }), '删除成功'],
] as const)(
  '%s is known, though the browser has sent it again and the school refused that',
  async (_, path, change, told) => {
    await school.fail(path, { drop: true });
    expect(await ask<unknown>(change)).toBeUndefined();
    globalThis.fetch = (...request) => fetch(...request).catch(() => fetch(...request));
    await school.fail(path, { unheard: true });
    expect(await ask<unknown>(change)).toMatchObject({ success: true });
    await toast(told);
  },
);

const changes: [string, string, { type: string }, (home: HomeState) => boolean][] = [
  [
    'a deleted resource',
    'resource/delResource',
    HomeActions.deleteGroupResource({ group_id, node_id: 'math-plan' }),
    ({ courseResources }) => !nodeOf(courseResources, 'math-plan'),
  ],
  [
    'a moved document',
    'position/parent',
    HomeActions.moveDocumentTo({ node_id: 'doc-note', from_parent_id: 'disk-1001', parent_id: 'doc-exams' }),
    ({ documents }) => nodeOf(documents, 'doc-note')?.parent_id === 'doc-exams',
  ],
  [
    'a sub-group without one of its members',
    'member/delMember',
    HomeActions.deleteMemberFromSubgroup({
      group_id,
      schema_id: 'assigned',
      subgroup_id: 'assigned-1',
      user_id: '1004',
    }),
    ({ subgroupMembers }) => subgroupMembers.some(({ id, data }) => id === 'assigned-1' && !data.length),
  ],
  [
    'a renamed tag',
    'tags/tag',
    HomeActions.updateDocumentTag({ id: 'tag-1', name }),
    ({ documentTags }) => documentTags.some((tag) => tag.name === name),
  ],
];
test.each(changes)('%s shows as it is now, though no answer came', async (_, path, change, isShown) => {
  await school.fail(path, { unheard: true });
  put(change);
  await until(({ home }) => isShown(home));
});
