/*
 * Pins down the status shown for a task and the filtering and sorting of the list, both against
 * one fixed clock. The first table feeds the same task through getProcessState as teacher, as
 * student and without a role. The second sends a small list through getFilterTaskList and compares
 * the ids as one string, so order counts as much as selection.
 */
import type { Task } from './records';
import { defaultTaskFilter, getFilterTaskList, getProcessState, sortFilter, type TaskFilter } from './taskList';

const plain = { id: 'a', group_id: 'math', name: 'c', type: 7 };
const now = Date.parse('2026-03-10T10:00:00.000Z');
const before = '2026-03-09T10:00:00.000Z';
const after = '2026-03-11T10:00:00.000Z';
const running = { start_time: before, end_time: after };
const isMarked = { start_time: before, end_time: before, mark_mode: 4, mark_end_time: after };

// An end equal to now still counts as running, one millisecond earlier is over. The first row
// shows that finishing beats the clock for students: they see 已完成 although the task has not
// started.
test.each<[Partial<Task>, string | undefined, string | undefined]>([
  [{ start_time: after, finish: 2 }, '未开始', '已完成'],
  [{ start_time: after }, '未开始', '未开始'],
  [running, '答题中', '进行中'],
  [isMarked, '互评中', '进行中'],
  [{ start_time: before, end_time: new Date(now).toISOString() }, '答题中', '进行中'],
  [{ start_time: before, end_time: new Date(now - 1).toISOString() }, '已截止', '已截止'],
])('%j is %s for teachers, %s for students', (task, forTeacher, forStudent) => {
  expect(getProcessState({ ...plain, ...task, _formatKey: 'teacher' }, now)).toBe(forTeacher);
  expect(getProcessState({ ...plain, ...task, _formatKey: 'student' }, now)).toBe(forStudent);
  expect(getProcessState({ ...plain, ...task }, now)).toBeUndefined();
});

/**
 * Exam and done share created_at 2, so their order shows whether equal rows stay put. Done takes
 * the name c from plain, which puts it last by name.
 */
const tasks = (
  [
    { id: 'film', name: 'b film', task_type: 1, created_at: '1', ...running },
    { id: 'home', name: 'A home', task_type: 2, created_at: '3', ...isMarked },
    { id: 'exam', name: 'a exam', task_type: 4, created_at: '2', start_time: after, end_time: after },
    { id: 'done', task_type: 2, created_at: '2', start_time: before, end_time: before },
  ] satisfies Partial<Task>[]
).map((task): Task => ({ ...plain, ...task, _formatKey: 'teacher' }));

test.each<[string, Partial<TaskFilter>, string]>([
  ['latest first, equal ones in their old order', {}, 'home exam done film'],
  ['by name, ascending by character code', sortFilter(1), 'home exam film done'],
  ['by a time after that, latest first again', { ...sortFilter(1), ...sortFilter(4) }, 'film exam home done'],
  ['unsorted', { sortType: 0 }, 'film home exam done'],
  ['one type', { filterType: 2 }, 'home done'],
  ['ended tasks', { taskStatus: 1 }, 'done'],
  ['running tasks, also while students mark', { taskStatus: 3 }, 'home film'],
  ['finished tasks, of which teachers have none', { taskStatus: 4 }, ''],
  ['names with the search text, blanks included', { searchTaskName: 'a ' }, 'exam'],
  ['all names for blanks', { searchTaskName: '  ' }, 'home exam done film'],
])('lists %s', (_, filter, found) => {
  const rows = getFilterTaskList(tasks, { ...defaultTaskFilter, ...filter }, now);
  expect(rows.map(({ id }) => id).join(' ')).toBe(found);
});
