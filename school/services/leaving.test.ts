/*
 * Checks that answers stay consistent after something has gone: a course, a member, a share, a
 * folder or a document. One more test covers two subgroups that ask for the same number. Each test
 * opens its own school, changes it with requests sent as a certain user, and then asks again,
 * often as somebody else. A refusal comes back as its message, so tests compare it like any other
 * answer.
 */
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { courseChangeService } from './courseChanges';
import { documentService } from './documents';
import { sharedDocumentService } from './documentsShared';
import { memberService } from './members';
import { reviewService } from './reviews';
import { subgroupService } from './subgroups';
import { taskReportService } from './tasks';

const [TEACHER, ASSISTANT, MING, HONG, REVIEWER] = ['1001', '1002', '1004', '1005', '1007'] as const;
/**
 * A test can only use paths of services in this list.
 */
const ask = requestsTo([
  courseChangeService,
  documentService,
  memberService,
  reviewService,
  sharedDocumentService,
  subgroupService,
  taskReportService,
]);
/**
 * The cast checks nothing: if the answer is a refusal, the string has no map and the test fails
 * here.
 */
const ids = (answer: unknown, field: string) => (answer as Record<string, unknown>[]).map((entry) => entry[field]);

test('lists over all courses still work after a course was deleted', () => {
  const school = openSchool();
  // All courses get the same settings and the same creator first, so the later lists differ only
  // through the deletion.
  for (const course of school.courses) Object.assign(course, { origin_type: '2', lock: 1, creator: TEACHER });
  const before = ids(ask(school, MING, 'GET group/task/un_finish'), 'group_id');
  // Without this check the test would also pass if the course had never been listed.
  expect(before).toContain('math');
  ask(school, TEACHER, 'POST group/delGroup', { group_id: 'math' });
  // Compares the whole list, so the other courses must keep their places as well.
  expect(ids(ask(school, MING, 'GET group/task/un_finish'), 'group_id')).toEqual(before.filter((id) => id !== 'math'));
  expect(ids(ask(school, TEACHER, 'GET group/task/un_check'), 'group_id')).not.toContain('math');
  const assessed = ask(school, REVIEWER, 'POST courseAssessActivityManage/assessSpace/pageSite', { pageSize: 9 });
  expect(ids((assessed as { records: unknown }).records, 'siteId')).not.toContain('site-math');
});

test('a removed member loses the tasks and groups of the course', () => {
  const school = openSchool();
  ask(school, TEACHER, 'POST group/delMember', { group_id: 'math', member_id: MING });
  expect(ids(ask(school, MING, 'GET group/task/un_finish'), 'group_id')).not.toContain('math');
  const place = { group_id: 'math', subgroup_groups_id: 'assigned-1' };
  // Expects nobody at all, which relies on the removed member being the only one in this group at
  // the start.
  expect(ask(school, TEACHER, 'GET subgroup/member/queryMembers', place)).toEqual([]);
});

test('two groups that are added at the same time get different numbers', () => {
  const school = openSchool();
  const place = { group_id: 'math', subgroup_schemas_id: 'free', member_counts: 5000 };
  const wanted = { ...place, group_name: '第02组', group_number: 2 };
  // Both ask for number 2, one after the other. The first gets it, the second is moved on to 3,
  // and its name has to follow the number.
  const made = [MING, HONG].map((who) => ask(school, who, 'POST subgroup/addSubgroup', { ...wanted, creator_id: who }));
  expect(ids(made, 'group_name')).toEqual(['第02组', '第03组']);
});

test('after a share ends, its documents and their content can no longer be read', () => {
  const school = openSchool();
  const read = (node_id: string) => ask(school, TEACHER, 'GET ta_node/queryNodeAnyway', { node_id });
  // Shows that the content was readable at first, so that the refusal below can only come from
  // ending the shares.
  expect(read('doc-chapter')).toMatchObject({ id: 'doc-chapter', resource: expect.anything() });
  // doc-chapter is not ended itself: its refusal below shows that ending a share also reaches what
  // was readable through it. doc-list can still be looked up, but without its content.
  for (const node_id of ['doc-reading', 'doc-list']) ask(school, ASSISTANT, 'DELETE ta_node/share', { node_id });
  expect(read('doc-chapter')).toBe('no permission');
  expect(read('doc-list')).toMatchObject({ is_shared: false, resource: undefined });
});

test('the content of a deleted folder has the same time of deletion', () => {
  const school = openSchool();
  ask(school, TEACHER, 'DELETE ta_node/nodes', { node_id: 'doc-lessons' });
  const nodes = ask(school, TEACHER, 'GET ta_node/nodes') as { id: string; updated_at: string }[];
  const timeOf = (wanted: string) => nodes.find(({ id }) => id === wanted)?.updated_at;
  // Only the folder was named in the request. Separate clock readings could differ, so both need
  // one shared time.
  expect(timeOf('doc-exam')).toBe(timeOf('doc-lessons'));
});

test('a document that another device has deleted can be restored, and its text written, but nothing else', () => {
  const school = openSchool();
  const change = (path: string, fields = {}) => ask(school, TEACHER, path, { node_id: 'doc-note', ...fields });
  // A function, because the same move is tried twice: refused in the bin, and accepted after the
  // restoring.
  const move = () =>
    change('PUT ta_node/position/parent', { parent_id: 'doc-exams', from_parent_id: `disk-${TEACHER}` });
  change('DELETE ta_node/nodes');
  const refused = [
    move(),
    change('PUT ta_node/nodes/lock', { is_locked: false }),
    change('POST ta_node/updateNode', { name: '计划' }),
    change('POST ta_node/share', { expired_long: '30', is_copyable: false, perpetual: false }),
  ];
  // One expected message per request, so a failure shows which of the four got through.
  expect(refused).toEqual(refused.map(() => 'node is in the bin'));
  // The path is the same as for the refused new name; it is the field that decides.
  expect(change('POST ta_node/updateNode', { content: '新' })).toMatchObject({ resource: { content: '新' } });
  change('PUT ta_node/trash', { node_ids: ['doc-note'] });
  expect(move()).toMatchObject({ parent_id: 'doc-exams', state: 'normal' });
});
