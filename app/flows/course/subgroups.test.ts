/*
 * Runs the sub-group flows against a simulated school and checks the store, the toasts and the
 * requests sent. Most tests open a course through openAs, dispatch an action and wait for a toast
 * or a state. Delays, refusals and dropped answers set up the races: two courses or sub-groups
 * loading together, a stale list arriving after a rename, a change by a colleague. A toast may
 * come before the reload that follows a change has been answered, so reloaded data is waited for
 * and not read at once.
 */
import { HomeActions } from '#/actions';
import type { Course, Subgroup } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { querySubgroupMemberDetails } from './subgroups';

const group_id = 'math';
const titles = () => readState(({ home }) => home.subgroupSchemaList.map(({ title }) => title));
/**
 * Undefined means that no list is stored for the schema, while an empty list is stored for a
 * dissolved one. Waiting for this value therefore ends as soon as a list has arrived, even an
 * empty one.
 */
const groups = (schema: string) =>
  readState(({ home }) => home.subgroupList.find(({ id }) => id === schema)?.data.map(({ group_name }) => group_name));
/**
 * Members are kept by sub-group id, but the people without a sub-group by schema id, so the second
 * argument depends on the list.
 */
const people = (list: 'subgroupMembers' | 'subgroupNotInMembers', of: string) =>
  readState(({ home }) => home[list].find(({ id }) => id === of)?.data.map(({ user_id }) => user_id));

/** Opens the course as one of its people, with all schemas and their groups loaded. */
async function openAs(phone: string, role: number) {
  await startAs(phone);
  dispatch(HomeActions.setCourse({ id: group_id, role } as Course));
  dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
  // The schemas arrive first and each then requests its own groups. The course is ready when there
  // are as many group lists as schemas, and the first condition keeps 0 === 0 from passing before
  // anything has loaded.
  await waitUntil(
    ({ home }) => home.subgroupSchemaList.length && home.subgroupList.length === home.subgroupSchemaList.length,
  );
}

// The student sees three of the four schemas: 随机讨论 is left out. The order of the remaining titles
// is the same for both people.
test.each([
  ['a student sees schemas with their own group, and open ones', '13800000011', 1, ['自由组队', '学习小组', '教学班']],
  ['a teacher sees all', '13800000001', 3, ['自由组队', '随机讨论', '学习小组', '教学班']],
])('schemas are sorted newest first: %s', async (_, phone, role, seen) => {
  await openAs(phone, role);
  expect(titles()).toEqual(seen);
});

test('schemas of another course load at once, even while those of the last one are loading', async () => {
  await openAs('13800000001', 3);
  const open = (id: string) => {
    dispatch(HomeActions.setCourse({ id } as Course));
    dispatch(HomeActions.querySubGroupSchemaList({ group_id: id }));
  };
  await school.delay('querySubgroup', 300, 2);
  // This list is requested for the first course and may still be under way when the course
  // changes.
  dispatch(HomeActions.querySubGroupList({ schema_id: 'assigned' }));
  // Opening the same course twice in a row is deliberate: the last assertion expects a request for
  // each of the two.
  open(group_id);
  open(group_id);
  open('mooc');
  // Groups of this schema are requested only after the schemas of the last course have been
  // stored, so the titles can be read right afterwards.
  await waitUntil(() => groups('mooc-classes'));
  expect(titles()).toEqual(['教学班']);
  // Requests that leave together may arrive in any order.
  const asked = (await school.requests('querySubgroupSchema')).map(({ query }) => query.group_id);
  // Sorting makes the comparison independent of the order of arrival, and puts both requests for
  // math before the one for mooc.
  expect(asked.sort()).toEqual([group_id, group_id, 'mooc']);
});

test('all schemas load when the course is closed and opened again during the requests', async () => {
  await startAs('13800000001');
  const open = () => {
    dispatch(HomeActions.setCourse({ id: group_id, role: 3 } as Course));
    dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
  };
  await school.delay('querySubgroupGroup', 100, 4);
  open();
  // Goes on as soon as the first group list is stored, so that the course is closed while others
  // may still be loading.
  await waitUntil(({ home }) => home.subgroupList.length);
  dispatch(HomeActions.clearCourseData());
  open();
  // The course has four schemas, so four lists have to be there after the second opening.
  await waitUntil(({ home }) => home.subgroupList.length === 4);
});

test('members of another sub-group load at once, too', async () => {
  await startAs('13800000001');
  await school.delay('queryMembers', 300);
  // The second sub-group is opened without waiting for the members of the first, whose answer is
  // delayed.
  for (const id of ['assigned-1', 'assigned-2']) {
    dispatch(HomeActions.setCurrentSubGroup({ id }));
    dispatch(HomeActions.getMembersInSubgroup({ group_id, subgroup_id: id }));
  }
  // Both lists have to arrive: opening the second sub-group must not discard the members of the
  // first, as they are stored under its own id.
  await waitUntil(() => people('subgroupMembers', 'assigned-1') && people('subgroupMembers', 'assigned-2'));
});

describe('a schema', () => {
  const change = (schema_id: string, setter: { lock?: number; title?: string }) =>
    dispatch(HomeActions.updateSubGroupSchema({ group_id, schema_id, setter }));
  const lock = () => readState(({ home }) => home.subgroupSchemaList.find(({ id }) => id === 'assigned')?.lock);

  test('is locked, unlocked and renamed', async () => {
    await openAs('13800000001', 3);
    change('assigned', { lock: 2 });
    await waitForToast('分组方案已锁定');
    // Can be read without waiting, because the flow stores the changed schema before it shows the
    // toast.
    expect(lock()).toBe(2);
    change('assigned', { lock: 1 });
    await waitForToast('分组方案已解锁');
    expect(lock()).toBe(1);
    change('assigned', { title: '实验小组' });
    await waitUntil(() => titles().includes('实验小组'));
  });

  test('that somebody else has locked shows as locked after the next try to lock it', async () => {
    await openAs('13800000001', 3);
    // Changes the school's data behind the app's back, so the store still holds the schema as
    // unlocked.
    await school.change('subgroupSchemas', 'assigned', { lock: 2 });
    change('assigned', { lock: 2 });
    await waitForToast('分组方案已锁定');
    // Here the toast comes right after the reload has been requested, so the lock shows only once
    // that is answered.
    await waitUntil(() => lock() === 2);
  });

  test('is not said to be unlocked when the school refuses that', async () => {
    await openAs('13800000001', 3);
    // The code is one of those the flow takes as a sign of a locked schema, on which it reloads
    // the schemas.
    await school.fail('updateSubgroupSchema', { body: { success: false, code: 50030, message: '' } });
    // A new title on another schema makes the reload visible, since the refused change itself
    // leaves no trace in the titles.
    await school.change('subgroupSchemas', 'free', { title: '已改标题' });
    change('random', { lock: 1 });
    await waitUntil(() => titles().includes('已改标题'));
    // The user is told by a reminder that the schema is locked. The flow adds no toast of its own,
    // as the attempt was to unlock.
    expect(readState(({ home }) => home.remindSetting.content)).toBe('分组方案已锁定。');
  });

  test('is made with its groups and dissolved', async () => {
    await openAs('13800000001', 3);
    // Two groups are asked for with group_counts, which gives 第01组 and 第02组 below.
    const random = { type: 2, group_counts: '2', class_ids: ['math-1'], random_range: 1 };
    dispatch(HomeActions.addSubgroupSchema({ title: '期末复习', group_id, creator_id: '1001', ...random }));
    await waitForToast('创建成功');
    // Relies on a new schema being put at the end of the stored list.
    const made = readState(({ home }) => home.subgroupSchemaList.at(-1)?.id) ?? '';
    expect(groups(made)).toEqual(['第01组', '第02组']);

    dispatch(HomeActions.deleteSubGroupSchema({ group_id, schema_id: made }));
    await waitForToast('解散成功');
    // The groups are an empty list and not undefined, because the flow stores one for the
    // dissolved schema.
    expect([titles().includes('期末复习'), groups(made)]).toEqual([false, []]);
  });
});

test('groups are added, renamed and dissolved', async () => {
  await openAs('13800000001', 3);
  const place = { group_id, subgroup_schemas_id: 'assigned' };
  const made = { creator_id: '1001', group_number: 3, member_counts: 5000 };
  dispatch(HomeActions.addSubgroup({ ...place, ...made, group_name: '第03组' }));
  await waitForToast('创建分组成功：第03组');
  await waitUntil(() => groups('assigned')?.includes('第03组'));

  const first = { ...place, id: 'assigned-1' } as Subgroup;
  const renamed = await dispatchAsync(HomeActions.updateSubgroup({ subgroup: first, new_name: '先锋组' }));
  await waitForToast('修改分组成功');
  // The promise of dispatchAsync resolves to the server's answer, not to the state.
  expect(renamed).toMatchObject({ success: true, data: { group_name: '先锋组' } });
  await waitUntil(() => groups('assigned')?.includes('先锋组'));

  dispatch(HomeActions.deleteSubgroup({ ...place, id: 'assigned-1' }));
  await waitForToast('解散分组成功');
  // The schema starts with two groups, one was added and one dissolved: 2 + 1 - 1 = 2.
  await waitUntil(() => groups('assigned')?.length === 2);
  // What it had shown to others goes with it.
  expect(await HomeApi.querySubgroupSharedResource({ group_id })).toEqual({ success: true, data: [] });
});

test('a stale list does not overwrite the new name of a group', async () => {
  await openAs('13800000001', 3);
  const before = readState(({ home }) => home.subgroupList.find(({ id }) => id === 'assigned')?.data);
  // Despite its name, fail here gives a successful answer: the list from before the rename, held
  // back for 500 ms so that it arrives after it.
  await school.fail('querySubgroupGroup', { ms: 500, body: { success: true, data: before } });
  const late = dispatchAsync(HomeActions.querySubGroupList({ schema_id: 'assigned' }));
  const subgroup = { group_id, subgroup_schemas_id: 'assigned', id: 'assigned-1' } as Subgroup;
  await dispatchAsync(HomeActions.updateSubgroup({ subgroup, new_name: '先锋组' }));
  // The old list has to have been answered before the assertion, or the test would pass without
  // having tried the race.
  await late;
  expect(groups('assigned')).toContain('先锋组');
});

test('members are added one after another, even if one is refused, and removed', async () => {
  await openAs('13800000001', 3);
  const place = { group_id, schema_id: 'free', subgroup_id: 'free-1' };
  // The refused person stands in the middle, so the test fails if the flow stops at the first
  // refusal.
  dispatch(HomeActions.addMemberToSubgroup({ ...place, user_id: ['1004', 'stranger', '1005'] }));
  await waitUntil(() => people('subgroupMembers', 'free-1')?.length === 2);
  // Once both have joined free-1, nobody in the course is left without a group in this schema.
  await waitUntil(() => people('subgroupNotInMembers', 'free')?.length === 0);

  // The second while the first is under way.
  for (const user_id of ['1004', '1005']) dispatch(HomeActions.deleteMemberFromSubgroup({ ...place, user_id }));
  await waitForToast('移除组员成功');
  await waitUntil(() => people('subgroupMembers', 'free-1')?.length === 0);
});

test('sub-groups come in the order of their numbers', async () => {
  const schema = { group_id, subgroup_schemas_id: 'assigned' };
  // By number the order is 1, 2, 10, whereas sorting as text would give 1, 10, 2. The input is
  // descending, so its reverse is the expected result.
  const subgroups = [10, 2, 1].map((group_number) => ({ id: String(group_number), group_number }));
  await school.fail('querySubgroupMemberDetail', { body: { success: true, data: { subgroups } } });
  expect(await querySubgroupMemberDetails(schema)).toMatchObject({
    success: true,
    data: [...subgroups].reverse(),
  });
  // When no answer arrives, the result is undefined and not an answer with success set to false.
  await school.fail('querySubgroupMemberDetail', { drop: true, times: 2 });
  expect(await querySubgroupMemberDetails(schema)).toBeUndefined();
});
