import { type DateLike, timeRangeByTargetTime } from './dates';
import { latestFirst } from './order';
import type { Task } from './records';
import { STUDENT, TEACHER } from './roles';
import { NodeType } from './tree';

export const TaskType = { watching: 1, homework: 2, practice: 3, test: 4, questionnaire: 5, discussion: 6 } as const;
const taskTypes: Record<number, string> = { 1: '自主观看', 2: '作业', 3: '练习', 4: '测验', 5: '问卷', 6: '讨论' };
export const getTypeByTasktype = (task_type: number) => taskTypes[task_type] ?? '';

/** Who gets a task. Classes are sent to the server as groups. */
export const Distribution = { persons: 1, groups: 2, everybody: 3, classes: 4 } as const;
/** In a group or class: each member hands in, or one for all. */
export const Finish = { alone: 1, together: 2 } as const;
export function getTypeByAssignToType(assign_to_type: number, finish_type?: number) {
  if (assign_to_type === Distribution.groups) return finish_type === Finish.alone ? '小组独立' : '小组合作';
  return { [Distribution.persons]: '个人', [Distribution.everybody]: '全体' }[assign_to_type] ?? '';
}
/** In a discussion: all recipients take part together, or each group or class by itself. */
export const DiscussionChannel = { shared: 0, separate: 1 } as const;

/** Who marks: one teacher, several, the students themselves or each other. */
export const MarkMode = { teacher: 1, teachers: 2, self: 3, peers: 4 } as const;
export const isMarkedByStudents = (mark_mode?: number) => mark_mode === MarkMode.self || mark_mode === MarkMode.peers;
const markModes: Record<number, string> = { 1: '教师常规批阅', 2: '教师多人批阅', 3: '学生自评', 4: '学生互评' };
export const getMarkModeDesc = (mark_mode = 0) => markModes[mark_mode] ?? '--';

/** Texts for lists, from the task or from the resource that carries it. */
export const taskTexts = (of: Partial<Pick<Task, 'task_type' | 'assign_to_type' | 'finish_type'>>) => {
  const { task_type = 0, assign_to_type = 0, finish_type } = of;
  return {
    _isSurveyTask: task_type >= TaskType.homework && task_type <= TaskType.discussion,
    _assignTypeText: getTypeByAssignToType(assign_to_type, finish_type),
    _taskTypeText: getTypeByTasktype(task_type),
  };
};

/** Adds the fields that screens need. */
export const appendDataToTask = (task: Task, view: 'student' | 'teacher'): Task => ({
  ...task,
  _formatKey: view,
  ...taskTexts(task),
});

/** The tasks of groups and classes. */
export const getSubTasks = (tasks: Task[]) =>
  tasks.filter(({ assign_to_type }) => assign_to_type === Distribution.groups);

export const FINISHED = 2;
/** Whether there is a task on a resource. */
export const isPublished = ({ published }: { published?: number }) => published === 1;

/** A member of the same group may have finished it for the student: `operator_id` lists them. */
export const getFinishStateForStudent = ({ finish, operator_id = '' }: Partial<Task>, user_id: string) =>
  finish === FINISHED || operator_id.split(',').includes(user_id) ? '已完成' : '未完成';

/* Defaults of a new task */

/** By the type of its resource. */
export function getTaskTypeByType(type?: number) {
  if (type === NodeType.discussion) return TaskType.discussion;
  return type === NodeType.questions ? TaskType.homework : TaskType.watching;
}

/** When students see their results: never, once they have handed in, at a set time, once all is marked. */
export const Review = { never: 1, handedIn: 2, timed: 3, marked: 4 } as const;
const reviewTypes: Record<number, number> = {
  [TaskType.practice]: Review.timed,
  [TaskType.questionnaire]: Review.never,
};
export const getReviewTypeByTaskType = (task_type: number) => reviewTypes[task_type] ?? Review.marked;

const DAY_MINUTES = 24 * 60;
const durationMinutes: Record<number, number> = { [TaskType.practice]: 5, [TaskType.test]: DAY_MINUTES };
/** The default end. */
export const getInitTimeByTaskType = (task_type: number, start: DateLike) =>
  timeRangeByTargetTime(durationMinutes[task_type] ?? 7 * DAY_MINUTES, start);

/** Tasks that the user has to mark, and tasks that the user has to finish, as reminders show them. */
export const tasksToMark = (tasks: Task[]) =>
  tasks
    .filter(({ task_type, mark_mode }) => task_type !== TaskType.questionnaire && !isMarkedByStudents(mark_mode))
    .sort(latestFirst('end_time'))
    .map((task) => ({ ...task, task_role: TEACHER }));
export const tasksToFinish = (tasks: Task[]) =>
  [...tasks].sort(latestFirst('end_time')).map((task) => ({ ...task, task_role: STUDENT }));
