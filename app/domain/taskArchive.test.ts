/*
 * Checks the rows that buildArchiveRows makes for different kinds of recipients, against one small
 * course. A helper turns each row into text, so a case lists its expected rows as short strings
 * with name, state, finish time and, in brackets, the members.
 */
import { TaskDetails } from './records';
import { type ArchiveRow, buildArchiveRows, type CoursePeople } from './taskArchive';

/**
 * Tom's role 4 keeps him out of the student rows. The groups are stored in another order than the
 * rows expected below, so that sorting shows: subgroups starts with old, and n2 precedes n1.
 */
const people: CoursePeople = {
  members: [
    { user_id: 'ann', nickname: 'Ann', role: 1, class_id: 'c1' },
    { user_id: 'bob', nickname: 'Bob', role: 1, class_id: 'gone' },
    { user_id: 'cid', nickname: 'Cid', role: 1 },
    { user_id: 'tom', nickname: 'Tom', role: 4 },
  ],
  classes: [{ class_id: 'c1', class_name: 'One' }],
  schemas: [
    { id: 'new', title: 'New', group_id: '' },
    { id: 'old', title: 'Old', group_id: '' },
  ],
  subgroups: [
    { id: 'old', data: [{ id: 'o1', group_name: '1', group_number: 1, group_id: '', subgroup_schemas_id: 'old' }] },
    {
      id: 'new',
      data: [
        { id: 'n2', group_name: '2', group_number: 2, group_id: '', subgroup_schemas_id: 'new' },
        { id: 'n1', group_name: '1', group_number: 1, group_id: '', subgroup_schemas_id: 'new' },
      ],
    },
  ],
};
const by = (finishers: Record<string, string>) => ({
  finish_info: Object.entries(finishers).map(([user_id, finish_time]) => ({ user_id, finish_time })),
});
/**
 * Single students need finish as well as the counts: the counts decide the state, finish whether a
 * time is shown.
 */
const done = { finish_count: 2, total_count: 2, finish: 2 };
const shown = ({ name, finish, finish_time = '-', members }: ArchiveRow): string =>
  [name, finish, finish_time, ...(members ? [`(${members.map(shown).join(', ')})`] : [])].join(' ');

// Ann finished at 2 in both groups, yet New/1 has no time because its count is 0 of 2. Cid
// precedes her there, since a descending sort puts missing times first. Groups whose members
// finish on their own keep the order of the details; those that finish together follow the
// schemas.
test.each<[string, TaskDetails, string[]]>([
  [
    'everybody',
    { assign_to_type: 3, detail_tasks: [{ assign_to_id: 'math', extra: by({ bob: '3', tom: '4' }) }] },
    ['Ann 1 -', 'Bob 2 3', 'Cid 1 -'],
  ],
  ['everybody, without any details', { assign_to_type: 3, detail_tasks: [] }, []],
  [
    'single students, without members who are no longer students',
    {
      assign_to_type: 1,
      detail_tasks: [
        { assign_to_id: 'bob', ...done, extra: by({ bob: '3' }) },
        { assign_to_id: 'tom', ...done },
        { assign_to_id: 'ann', finish_count: 0, total_count: 0 },
      ],
    },
    ['Bob 2 3', 'Ann 1 -'],
  ],
  [
    'groups whose members finish on their own: done with the last one',
    {
      assign_to_type: 2,
      finish_type: 1,
      detail_tasks: [
        { assign_to_id: 'o1', ...done, subgroup_members: ['ann', 'bob', 'tom'], extra: by({ ann: '2', bob: '5' }) },
        { assign_to_id: 'n1', total_count: 2, subgroup_members: ['ann', 'cid'], extra: by({ ann: '2' }) },
        { assign_to_id: 'deleted', ...done },
      ],
    },
    ['Old/1 2 5 (Bob 2 5, Ann 2 2)', 'New/1 1 - (Cid 1 -, Ann 2 2)'],
  ],
  [
    'groups that finish together, schema by schema',
    {
      assign_to_type: 2,
      finish_type: 2,
      detail_tasks: [
        { assign_to_id: 'o1', finish_count: 1, total_count: 2, extra: by({ ann: '2' }) },
        { assign_to_id: 'n2', ...done, extra: by({ ann: '2', cid: '4' }) },
        { assign_to_id: 'n1', ...done },
      ],
    },
    ['New/1 2 -', 'New/2 2 4', 'Old/1 1 -'],
  ],
  ['an unknown kind of recipients', { assign_to_type: 9, detail_tasks: [{ assign_to_id: 'x' }] }, []],
])('a task for %s', (_, task, rows) => {
  expect(buildArchiveRows(task, people).map(shown)).toEqual(rows);
});

test.each([{ type: 9 }, { node_type: 9 }])('a task on a video has the watched time: %j', (kind) => {
  const watched_record = [{ user_id: 'bob', watched_duration: 30 }];
  const all = { assign_to_type: 3, detail_tasks: [{ assign_to_id: 'math' }], watched_record, ...kind };
  // Students without a watch record get 0 rather than nothing.
  expect(buildArchiveRows(all, people).map((row) => row.watched_duration)).toEqual([0, 30, 0]);
  const detail_tasks = [{ assign_to_id: 'o1', total_watched_time: 90 }];
  // A group's watched time is the total sent with its part, not a sum over members.
  const [group] = buildArchiveRows({ assign_to_type: 2, finish_type: 2, detail_tasks, ...kind }, people);
  expect(group?.watched_duration).toBe(90);
});

test('a task for everybody can lack the id of its recipient', () => {
  // The id is not needed here, because the finishers are taken from the first part alone.
  const task = TaskDetails({ assign_to_type: 3, detail_tasks: [{ assign_to_id: null, extra: by({ bob: '3' }) }] });
  expect(buildArchiveRows(task as TaskDetails, people).map(shown)).toEqual(['Ann 1 -', 'Bob 2 3', 'Cid 1 -']);
});
