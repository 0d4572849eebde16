/*
 * Checks that a change whose answer got lost is judged by what the school holds by then, not by
 * the failed request. The tables pair a path with an action and the toast or state it must lead
 * to, and the tests below run every row through the same trouble. With `unheard` the school
 * carries the change out but its answer is lost; with `drop` the request never gets there. A
 * change known to have worked resolves to a successful answer, one that did not get through to
 * undefined. The lists must be in the store before a row acts, which `beforeEach` sees to.
 */
import { HomeActions, MessageActions } from '#/actions';
import type { Sent } from '#/actions/action';
import type { Course } from '#/domain/records';
import { nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { ask, put, select } from '#/session/session';
import type { HomeState } from '#/state/home';
import { startAs, toast, until } from '../../test/app';
import { school } from '../../test/school';
import { addAnnouncement, delAnnouncement } from './courseCalls';
import { kinds } from './message/kinds';

const group_id = 'math';
const name = '洛必达法则';
const node = { name, type: 1 };
const scheme = { group_id, title: name, type: 3, creator_id: '1001', group_counts: '2' };
const subgroup = { group_id, group_name: name, subgroup_schemas_id: 'free', creator_id: '1001', group_number: 9 };

// Signs in the teacher and waits for the lists that the rows below work on. Schemes and their
// groups arrive apart, so the last wait also wants both lists equally long: a scheme list of two
// with groups for only one does not count as loaded.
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

/**
 * Each row holds what is made, a part of the request's path, the call and the toast of success.
 * The calls are wrapped in functions, so nothing is sent until a test has set up its trouble for
 * that path.
 */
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

// The thing exists at the school while the request itself failed. The call has to find that out
// and then answer and toast just as if the answer had come.
test.each(makings)('%s that was made is known to be there, though no answer came', async (_, path, make, told) => {
  await school.fail(path, { unheard: true });
  expect(await make()).toMatchObject({ success: true });
  await toast(told);
});

// Nothing was made here, so a look at the school must not turn the failure into a success. The
// caller gets undefined and the user the network reminder.
test.each(makings)('%s that the school has not heard of is not told as made', async (_, path, make) => {
  await school.fail(path, { drop: true });
  expect(await make()).toBeUndefined();
  expect(select(({ home }) => home.remindSetting.content)).toBe('网络请求失败，请检查网络！');
});

// The first try creates the thing, but neither its answer nor any later reading comes back, so the
// result stays unknown. The second try must not send the change again while that is so. Once the
// line is back, the third finds what the first has made and reports success.
test.each(makings)('%s is made once, however often it is tried in an outage', async (_, path, make, told) => {
  // Taken before the spy replaces it, so that the mock can pass requests on to the former `fetch`
  // without calling itself.
  const { fetch } = globalThis;
  const outage = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    // What changes something gets through; no answer does.
    if (request?.method !== 'GET') await fetch(address, request);
    // `fetch` rejects with a TypeError when the network fails, so the code under test sees an
    // ordinary outage.
    throw new TypeError('The line is down');
  });
  expect(await make()).toBeUndefined();
  expect(await make()).toBeUndefined();
  outage.mockRestore();
  expect(await make()).toMatchObject({ success: true });
  await toast(told);
  // Changes get through during the outage and would be counted, so a length of 1 shows that
  // neither the second nor the third try sent another. Readings of the same path are left out.
  expect((await school.requests(path)).filter(({ method }) => method !== 'GET')).toHaveLength(1);
});

// The same words are on the list already when the second request is dropped. `latest` names the
// newest announcement that the caller knew of, so the one found there is recognised as the old one
// and proves nothing.
test('what was announced before is no sign that it has been announced again', async () => {
  const announcement = { group_id, content: name };
  await addAnnouncement(announcement);
  const listed = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  const latest = listed?.success ? listed.data.data[0]?.id : undefined;
  await school.fail('announcement/v2', { drop: true });
  expect(await addAnnouncement({ ...announcement, latest })).toBeUndefined();
});

const free = '13800000041';
/** Somebody who is no member looks for a course. */
const joins = (join_type: number) => async () => {
  // Leaves the teacher's session from `beforeEach`. The course's own `join_type` is then set to
  // the one that the request carries, so that one helper serves both open joining (2) and applying
  // (1).
  await startAs(free);
  await school.change('courses', 'art', { join_type });
  return ask(HomeActions.applyJoinGroup({ group_id: 'art', class_id: 'art-1', join_type, role: 1 }));
};
const invite = () => ask(HomeActions.inviteMember({ group_id, member_id: '1008', role: 1 }));
const leave = async () => {
  await startAs('13800000011');
  return ask(HomeActions.quitGroup({ group_id }));
};
/**
 * The list of taught courses is loaded first: the request carries only the id, yet the toast has
 * to name the course.
 */
async function deleteCourse() {
  await ask(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  return ask(HomeActions.deleteGroup({ group_id: 'algebra' }));
}
/**
 * The new owner is given role 4 beforehand, by a bare API call. Its path differs from
 * `changecreator`, so it does not use up the failure that the test has prepared.
 */
async function transfer() {
  await HomeApi.updateRole({ group_id, member_id: '1002', role: '4' });
  return ask(HomeActions.changeGroupCreator({ group_id, target_user_id: '1002' }));
}
/**
 * The id is looked up when the test runs. Should the query fail, an empty id goes out and the
 * expected success does not come.
 */
async function deleteMessage() {
  const page = await kinds.task.query({ page_size: 1, msg_status: null });
  const id = page?.success ? page.data.list[0]?.id : undefined;
  return ask(MessageActions.deleteMsgNotice({ key: 'task', id: id ?? '', status: 0 }));
}
const ofScheme = { group_id, schema_id: 'assigned' };

const student = { group_id, member_id: '1004' };
/**
 * Wraps an action that is built along with the table, so that it is sent only when the test calls
 * it, after the sign-in.
 */
const order = (action: Sent<unknown>) => () => ask(action);

/** The school does these once, and refuses the same again. */
const deeds: [string, string, () => Promise<unknown>, string][] = [
  ['joining an open course', 'joinGroupNoVerify', joins(2), '已加入开放群组'],
  ['leaving a course', 'group/quitGroup', leave, '退出成功'],
  ['deleting a course', 'group/delGroup', deleteCourse, '《线性代数》课程删除成功'],
  ['handing a course over', 'changecreator', transfer, '课程转让成功'],
  [
    'deleting an announcement',
    'announcement/announcement-2',
    () => delAnnouncement({ group_id, id: 'announcement-2' }),
    '删除公告成功',
  ],
  [
    'deleting a class',
    'class/math-2',
    () => ask(HomeActions.deleteClass({ group_id, class_id: 'math-2' })),
    '删除班级成功',
  ],
  ['deleting a scheme', 'delSubgroupSchema', () => ask(HomeActions.deleteSubGroupSchema(ofScheme)), '解散成功'],
  [
    'deleting a sub-group',
    'delSubgroupGroup',
    () => ask(HomeActions.deleteSubgroup({ group_id, subgroup_schemas_id: 'assigned', id: 'assigned-1' })),
    '解散分组成功',
  ],
  [
    'taking somebody out of a sub-group',
    'member/delMember',
    () => ask(HomeActions.deleteMemberFromSubgroup({ ...ofScheme, subgroup_id: 'assigned-1', user_id: '1004' })),
    '移除组员成功',
  ],
  [
    'ending a live class',
    'course/closeCourse',
    () => ask(HomeActions.closeCourse({ group_id, course_id: 'class-1' })),
    '结束课堂成功',
  ],
  ['deleting a message', 'message/im/user', deleteMessage, '删除成功'],
  [
    'withdrawing a task',
    'revokePublishRecord',
    order(HomeActions.cancelTasks({ group_id, activity_node_ids: 'math-homework' })),
    '取消发布成功!',
  ],
  [
    'deleting a resource',
    'resource/delResource',
    order(HomeActions.deleteGroupResource({ group_id, node_id: 'math-plan' })),
    '删除成功',
  ],
  [
    'moving a resource',
    'moveResource',
    order(
      HomeActions.moveGroupResources({
        group_id,
        nodes: ['math-plan'],
        target: 'math-limits',
        from_parent_id: 'math-root',
      }),
    ),
    '移动成功',
  ],
  ['muting a student', 'group/updateMember', order(HomeActions.updateGroupMember({ ...student, ban: 1 })), '修改成功'],
  ['changing a role', 'group/updateRole', order(HomeActions.updateMemberRole({ ...student, role: '2' })), '设置成功'],
  [
    'moving students to a class',
    'member/to_class',
    order(HomeActions.moveMemberToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004', '1005'] })),
    '设置成员成功',
  ],
  ['removing a member', 'group/delMember', order(HomeActions.deleteGroupMember(student)), '移除成功'],
  [
    'moving a document',
    'position/parent',
    order(HomeActions.moveDocumentTo({ node_id: 'doc-note', from_parent_id: 'disk-1001', parent_id: 'doc-exams' })),
    '转移成功',
  ],
  ['emptying the bin', 'delTrash', order(HomeActions.deleteTrashDocument({ node_ids: ['doc-old'] })), '删除成功'],
  [
    'sharing a document no more',
    'ta_node/share',
    order(HomeActions.deleteShareDocument({ node_id: 'doc-shared' })),
    '取消分享成功',
  ],
  [
    'keeping a favourite',
    'ta_node/collection',
    order(HomeActions.documentCollect({ node_id: 'doc-reading', resource_node_id: 'doc-reading' })),
    '收藏成功',
  ],
  [
    'giving a favourite up',
    'ta_node/collection',
    order(HomeActions.deleteDocumentCollect({ collection_id: 'collection-1' })),
    '取消收藏成功',
  ],
  ['making a tag', 'ta_node/tag', order(HomeActions.createDocumentTag({ name })), '添加标签成功'],
  ['renaming a tag', 'tags/tag', order(HomeActions.updateDocumentTag({ id: 'tag-1', name })), '修改成功'],
  ['deleting a tag', 'tags/tag', order(HomeActions.deleteDocumentTag({ id: 'tag-1' })), '删除成功'],
];

/**
 * Kept from before any test replaces it. The replacement is a plain assignment, which Jest does
 * not undo by itself, so `afterEach` puts this one back.
 */
const { fetch } = globalThis;
afterEach(() => {
  globalThis.fetch = fetch;
});
describe.each(deeds)('%s', (_, path, act, told) => {
  // The school does the deed on the first request and refuses the repeated one, so the app sees
  // only a refusal. It must still report success, since the refusal comes from its own deed having
  // been done.
  test('is known to have worked, though the browser has sent it again and the school refused that', async () => {
    // Repeats a failed request once with the same arguments, below the app's own code, which
    // therefore does not learn that two were sent.
    globalThis.fetch = (...request) => fetch(...request).catch(() => fetch(...request));
    await school.fail(path, { unheard: true });
    expect(await act()).toMatchObject({ success: true });
    await toast(told);
  });

  // The counterpart: with `drop` and no repetition, nothing has changed at the school, and the
  // deed must not be taken for done.
  test('is not told as done when the school has not heard of it', async () => {
    await school.fail(path, { drop: true });
    expect(await act()).toBeUndefined();
    expect(select(({ home }) => home.remindSetting.content)).toBe('网络请求失败，请检查网络！');
  });
});

// The first sending succeeds although its answer is lost. The second is a new request by the user,
// not a repetition of the lost one, so the school's refusal has to reach them with its reason.
// That refusal also shows that the first one did arrive.
test.each([
  ['an application', 'group/joinGroup', joins(1), '加入申请已发送', '请勿重复申请加入,稍后重试'],
  ['an invitation', 'group/invite', invite, '邀请已发送', '赵同学还没有答复上一次邀请，请耐心等待。'],
])('%s arrives once, whichever line was lost; a second one is refused', async (_, path, send, told, refusal) => {
  await school.fail(path, { unheard: true });
  expect(await send()).toMatchObject({ success: true });
  await toast(told);
  expect(await send()).toMatchObject({ success: false });
  await toast(refusal);
});

// No line fails here. The second join is refused because the first was completed and reported, and
// such a refusal must not be turned into a success as it is for a repeated request.
test('who is in an open course already reads so', async () => {
  const join = joins(2);
  await join();
  expect(await join()).toMatchObject({ success: false });
  await toast('您已经是课程成员。');
});

// One and the same action is sent twice. The dropped try must leave the task standing and report
// nothing; only the second, which the school does carry out, may count as the withdrawal.
test('a task that was withdrawn is known to be gone, though no answer came', async () => {
  const withdraw = HomeActions.cancelTasks({ group_id, activity_node_ids: 'math-homework' });
  await school.fail('revokePublishRecord', { drop: true });
  expect(await ask(withdraw)).toBeUndefined();
  await school.fail('revokePublishRecord', { unheard: true });
  expect(await ask(withdraw)).toMatchObject({ success: true });
  await toast('取消发布成功!');
});

/**
 * Each row ends in a test of the store instead of a toast. For the sub-group, the entry of
 * `assigned-1` has to be there with an empty member list; an entry that is missing altogether does
 * not pass.
 */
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
// The action is sent with `put`, so there is no answer to look at. The wait ends only when the
// store itself shows the change.
test.each(changes)('%s shows as it is now, though no answer came', async (_, path, change, isShown) => {
  await school.fail(path, { unheard: true });
  put(change);
  await until(({ home }) => isShown(home));
});
