/*
 * Turns a task and a moment into a status, and uses that status to colour and filter the task
 * list. A TaskFilter holds plain numbers: filterType is compared with the task's type, taskStatus
 * is an index into states, and sortType is a key of sortFields. getFilterTaskList puts these
 * together, first filtering, then sorting, and takes the moment from its caller.
 */
import { colors } from '#/assets/theme';
import { type Order, sortedBy } from './order';
import type { Role, Task } from './records';
import { STUDENT } from './roles';
import { getTimeState } from './taskState';
import { FINISHED, TaskType } from './tasks';

/** The status of a task: teachers see its phase, students their own progress. */
export function getProcessState(task: Task, now: number) {
  const state = getTimeState(task, now);
  if (task._formatKey === 'teacher') return state;
  if (task._formatKey !== 'student') return;
  // Comes before the look at the phase, so a finished task stays 已完成 even after its end.
  if (task.finish === FINISHED) return '已完成';
  // Any other phase, 互评中 for example, becomes 进行中 for students.
  return state === '已截止' || state === '未开始' ? state : '进行中';
}

const RUNNING_STATES = ['进行中', '答题中', '互评中', '自评中'];
const stateColors: Record<string, string> = { 已完成: colors.GREEN, 已批阅: colors.GREEN, 已截止: colors.RED };
/**
 * A state without an entry, such as 未开始 or the empty default, comes out blue.
 */
export const getProcessColor = (state = '') =>
  RUNNING_STATES.includes(state) ? colors.YELLOW : (stateColors[state] ?? colors.BLUE);

/* Filters */

const ALL_TYPES = 0;
/** Not a type of task: this tab lists answers that are shown to everybody. */
export const SHOWCASE = 7;
export const taskTabs = [
  { key: ALL_TYPES, title: '全部' },
  { key: TaskType.watching, title: '自主观看' },
  { key: TaskType.homework, title: '作业' },
  { key: TaskType.practice, title: '课堂练习' },
  { key: TaskType.test, title: '测验' },
  { key: TaskType.questionnaire, title: '问卷' },
  { key: TaskType.discussion, title: '讨论' },
  { key: SHOWCASE, title: '示范答卷展示' },
];
/** For the separate task list of MOOC courses. */
export const taskMoocTabs = taskTabs.filter(({ key }) => key !== TaskType.practice && key !== SHOWCASE);

const BY_NAME = 1;
const sortFields: Partial<Record<number, 'name' | 'created_at' | 'start_time' | 'end_time'>> = {
  [BY_NAME]: 'name',
  2: 'created_at',
  3: 'start_time',
  4: 'end_time',
};
export const sortOptions = [
  { value: BY_NAME, label: '按任务名称' },
  { value: 2, label: '按发布时间' },
  { value: 3, label: '按开始时间' },
  { value: 4, label: '按结束时间' },
];

/**
 * The position is the value used in stateOptions, so neither list can be renumbered alone: 3 picks
 * the running states in both.
 */
const states: ((state: string) => boolean)[] = [
  () => true,
  (state) => state === '已截止',
  (state) => state === '未开始',
  (state) => RUNNING_STATES.includes(state),
  (state) => state === '已完成',
];
/** Teachers finish no tasks. */
export const stateOptions = (role: Role) => [
  { value: 0, label: '全部状态' },
  { value: 1, label: '已截止' },
  { value: 2, label: '未开始' },
  ...(role === STUDENT
    ? [
        { value: 3, label: '进行中' },
        { value: 4, label: '已完成' },
      ]
    : [{ value: 3, label: '答题中/进行中' }]),
];

export type TaskFilter = {
  /** the key of a tab */
  filterType: number;
  sortType: number;
  orderType: Order;
  taskStatus: number;
  searchTaskName: string;
};
export const defaultTaskFilter: TaskFilter = {
  filterType: ALL_TYPES,
  sortType: 2,
  orderType: 'desc',
  taskStatus: 0,
  searchTaskName: '',
};

/** Sorting by another field: names ascending, times latest first. */
export const sortFilter = (sortType: number): Partial<TaskFilter> => ({
  sortType,
  orderType: sortType === BY_NAME ? 'asc' : 'desc',
});

export function getFilterTaskList(
  tasks: Task[],
  { filterType, sortType, orderType, taskStatus, searchTaskName }: TaskFilter,
  now: number,
) {
  // A taskStatus beyond the list finds no check and lets no task through. A task without a status
  // counts as '' and passes only check 0. Trimming just decides whether there is a search at all;
  // the text itself is matched with its blanks and in its case.
  const found = tasks.filter(
    (task) =>
      (filterType === ALL_TYPES || task.task_type === filterType) &&
      states[taskStatus]?.(getProcessState(task, now) ?? '') &&
      (!searchTaskName.trim() || task.name?.includes(searchTaskName)),
  );
  // An unknown sortType, like 0, keeps the order of tasks.
  const field = sortFields[sortType];
  return field ? sortedBy(found, field, orderType) : found;
}
