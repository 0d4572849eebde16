/*
 * Checks who may finish a task, and for whom finished work then counts in lists, ranks, grades and
 * task details. A test opens a school of its own, changes its records directly to set up a case,
 * and then sends requests as a teacher or a student. Records and requests work on the same school,
 * so the order of steps belongs to the case: work keeps the group in which it was handed in, even
 * if its student moves later.
 */
import { openSchool } from '../openSchool';
import { instant, type Task } from '../records/tasks';
import { requestsTo } from '../testRequests';
import { attendanceStatService } from './attendance';
import { learningService } from './learning';
import { taskReportService, taskService } from './tasks';

const [TEACHER, MING, HONG] = ['1001', '1004', '1005'] as const;
const request = requestsTo([attendanceStatService, learningService, taskReportService, taskService]);

/** Opens a new school; requests return the message of a refusal. */
function open() {
  const school = openSchool();
  // The fields are spread last, so a request can name another course than math, as the one about
  // the MOOC homework does.
  const ask = (who: string, path: string, fields: object) =>
    request(school, who, path, { group_id: 'math', ...fields });
  // Gives the record itself, not a copy: what a test assigns to it, the services see. The task
  // must still be in the list, as the cast hides a miss.
  const taskOn = (node_id: string) => school.tasks.find((task) => task.node_id === node_id) as Task;
  return { school, ask, taskOn };
}

const before = { start_time: instant(1), end_time: instant(2) };
const after = { start_time: instant(-2), end_time: instant(-1) };
// Late work lifts only the check of the end, never that of the start. Finishing returns nothing
// when it succeeds, so an undefined refusal stands for success.
test.each([
  ['has not begun', before, '任务还未开始'],
  ['is over', after, 'task is over'],
  ['is over, but may be done late', { ...after, is_allow_after_submitted: true }, undefined],
])('finishing a task that %s, with the button or by watching', (_, times, refusal) => {
  const { school, ask, taskOn } = open();
  const task = Object.assign(taskOn('math-film'), times);
  const media_id = 'quote-math-film';
  school.watched.push({ user_id: MING, media_id, duration: 60, played: 60, watched_duration: 60 });
  const about = { node_id: task.node_id, task_id: task.id };
  expect(ask(HONG, 'POST resource/finishActivity', about)).toBe(refusal);
  const watched = ask(MING, 'POST vod/checkTaskStatus', { ...about, assign_id: task.id, media_id });
  expect(watched).toEqual(refusal ?? { status: 0 });
  // The button and the film each add an entry for their own student, which makes 2; a refusal must
  // leave none.
  expect(task.done).toHaveLength(refusal ? 0 : 2);
});

test('lists, ranking and grade agree: group work counts for all members, and only assigned tasks count', () => {
  const { school, ask, taskOn } = open();
  const group = { subgroup_groups_id: 'assigned-1', group_id: 'math' };
  // With a copied membership she is in the same group as he is, so the project he hands in is hers
  // too.
  school.subgroupMembers.push({ ...school.subgroupMembers[0], ...group, user_id: HONG } as never);
  const [project, homework] = [taskOn('math-project'), taskOn('math-homework')];
  // Other tasks would add to the figures, so only these two stay.
  school.tasks = [project, homework];
  const figures = (user_id: string) => {
    const { student_tasks } = ask(user_id, 'GET group/task/queryTaskNotices', {}) as { student_tasks: Task[] };
    const ranks = ask(TEACHER, 'GET group/rank', {}) as { user_id: string; task_count: number }[];
    const { grade_detail } = ask(TEACHER, 'GET grade/student/tip', { user_id }) as {
      grade_detail: { task_assign_number: number; homework_grade: { score: number } };
    };
    return {
      listed: student_tasks.filter((task) => (task as { finish?: number }).finish === 2).length,
      ranked: ranks.find((one) => one.user_id === user_id)?.task_count,
      assigned: grade_detail.task_assign_number,
      grade: grade_detail.homework_grade.score,
    };
  };
  ask(MING, 'POST resource/finishActivity', { node_id: project.node_id, task_id: project.id });
  // Her 2 are the project, through the group, and the homework she did herself.
  expect(figures(HONG)).toEqual({ listed: 2, ranked: 2, assigned: 2, grade: 50 });
  // The homework, which only she has done, is his alone from now on.
  Object.assign(homework, { assign_to_type: 1, assign_to_ids: [MING] });
  // Her homework is still in its done list, but isMine now drops the task, so 2 becomes 1.
  expect(figures(HONG)).toEqual({ listed: 1, ranked: 1, assigned: 1, grade: 50 });
  // He has the project's 50 and nothing for the homework: (50 + 0) / 2 = 25, while she has 50 / 1.
  expect(figures(MING)).toEqual({ listed: 1, ranked: 1, assigned: 2, grade: 25 });
});

test('a work belongs to the group that handed it in, and who has answered keeps the task in another class', () => {
  const { school, ask, taskOn } = open();
  const project = taskOn('math-project');
  const film = Object.assign(taskOn('math-film'), { assign_to_type: 2, assign_to_ids: ['math-1'] });
  const [first] = school.subgroupMembers;
  school.subgroupMembers = [{ ...first, user_id: MING } as never, { ...first, user_id: HONG } as never];
  // This must come before the moves below, because noteDone stores the group he is in at that
  // moment.
  for (const { node_id, id } of [project, film]) ask(MING, 'POST resource/finishActivity', { node_id, task_id: id });
  Object.assign(school.subgroupMembers[0] ?? {}, { subgroup_groups_id: 'assigned-2' });
  for (const member of school.members) if (member.user_id === MING) member.class_id = 'math-2';

  const states = (user_id: string) => {
    const { student_tasks } = ask(user_id, 'GET group/task/queryTaskNotices', {}) as { student_tasks: Task[] };
    return [project, film].map(({ id }) => student_tasks.find((task) => task.id === id));
  };
  expect(states(HONG)).toMatchObject([{ finish: 2 }, { finish: 1 }]);
  // For the project doneBy compares the stored group with his present one, and they differ. The
  // film is each student's own work, so there his user_id is enough.
  expect(states(MING)).toMatchObject([{ finish: 1 }, { finish: 2 }]);
  const details = [project, film].map(({ id }) => ask(TEACHER, 'GET group/task/queryTaskDetails', { task_id: id }));
  // The film still counts 2 people: she is in the class, and he stays because he has answered.
  expect(details).toMatchObject([
    { detail_tasks: [{ finish_count: 1 }, { finish_count: 0 }] },
    { detail_tasks: [{ finish_count: 1, total_count: 2 }] },
  ]);
});

test('task details have the watched time, and can be limited to one group', () => {
  const { school, ask, taskOn } = open();
  const seen = { media_id: 'quote-math-film', duration: 60, played: 30, watched_duration: 30 };
  // Her record is of another film, so it must add nothing to the 30 seconds.
  school.watched.push({ ...seen, user_id: MING }, { ...seen, user_id: HONG, media_id: 'another' });
  const details = (node_id: string, subgroup_id?: string) =>
    ask(TEACHER, 'GET group/task/queryTaskDetails', { task_id: taskOn(node_id).id, subgroup_id });
  expect(details('math-film')).toMatchObject({
    watched_record: [{ user_id: MING, watched_duration: 30 }],
    detail_tasks: [{ total_watched_time: 30 }],
  });

  const project = taskOn('math-project');
  ask(MING, 'POST resource/finishActivity', { node_id: project.node_id, task_id: project.id });
  // Without a group all groups count, which gives 1; the group that handed in nothing gives 0.
  const counts = [undefined, 'assigned-1', 'assigned-2'].map((group) => details(project.node_id, group));
  expect(counts).toMatchObject([1, 1, 0].map((answer_submit_count) => ({ answer_submit_count })));
});

test('work that was sent back waits for its student, and work of those who have left waits for nobody', () => {
  const { school, ask, taskOn } = open();
  const test = taskOn('math-test');
  const waiting = (who: string, list: string) =>
    (ask(who, `GET group/task/${list}`, {}) as Task[]).some(({ id }) => id === test.id);
  expect([waiting(MING, 'un_finish'), waiting(TEACHER, 'un_check')]).toEqual([false, true]);
  // Copied first, since the next line takes the entry out of the finished work.
  test.sent_back = test.done.filter(({ user_id }) => user_id === MING);
  test.done = test.done.filter(({ user_id }) => user_id !== MING);
  // The teacher still has the unmarked work of the other student to check.
  expect([waiting(MING, 'un_finish'), waiting(TEACHER, 'un_check')]).toEqual([true, true]);

  school.members = school.members.filter(({ user_id }) => user_id !== HONG);
  // Hers was the last unmarked work, and currentWork skips those who are no longer students.
  expect(waiting(TEACHER, 'un_check')).toBe(false);
  // She has left this course too, but her entry stays in done: of 3 entries, 2 would count.
  const homework = taskOn('mooc-homework');
  expect(
    ask(TEACHER, 'GET group/task/mooc/queryTaskDetails', { group_id: 'mooc', task_id: homework.id }),
  ).toMatchObject({ finish_count: homework.done.length - 1, answer_submit_count: homework.done.length - 1 });
});
