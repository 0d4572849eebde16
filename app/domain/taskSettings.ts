import { type DateLike, readDate, showDate, timeRangeByTargetTime } from './dates';
import { getInitTimeByTaskType, getReviewTypeByTaskType, getTaskTypeByType, TaskType } from './tasks';

/** Who gets a task. Classes go to the server as groups. */
export const Distribution = { persons: 1, groups: 2, everybody: 3, classes: 4 } as const;
/** In a group or class: each member hands in, or one for all. */
export const Finish = { alone: 1, together: 2 } as const;
/** When students see their results: never, once they have handed in, at a set time, once all is marked. */
export const Review = { never: 1, handedIn: 2, timed: 3, marked: 4 } as const;
export const MarkMode = { teacher: 1, teachers: 2, self: 3, peers: 4 } as const;

/** How a resource is published as a task. Times are instants as the server takes them, so that they compare as texts. */
export type QuesTaskSettings = {
  taskType: number;
  startDate: string;
  endDate: string;
  /** how often a student may hand in */
  repeatTime: number;
  reviewType: number;
  /** when the results come out, if at a set time */
  intervalDate: string;
  showStandardAnswer: boolean;
  /** who has done nothing by the end may do so later */
  allowAfterSubmitted: boolean;
  isLimitTime: boolean;
  /** minutes */
  limitTime: number;

  markMode: number;
  /** when students have to be done with their marks */
  markEndTime: string;
  /** what those lose who don't mark, in percent */
  markWeight: number;
  /** how many papers each student marks */
  markCount: number;
  /** of several marks: 1 the average, 2 without the best and the worst */
  scoreType: number;

  taskDistributeType: number;
  finishType: number;
  /** the scheme whose groups are chosen; empty where there is none */
  subgroupSchemasId: string;
  /** ids, also of those whom the app doesn't know yet */
  selectMembers: string[];
  /** ids of groups or classes */
  selectGroups: string[];
  /** in a discussion: 1 keeps groups or classes apart */
  discussionChannelType: number;
};
/** What the server has of a published task. It may lack some. */
export type SavedSettings = Partial<QuesTaskSettings>;

/** The settings of a published question set change by section. */
const sections = {
  basic: [
    'taskType',
    'startDate',
    'endDate',
    'repeatTime',
    'reviewType',
    'intervalDate',
    'showStandardAnswer',
    'allowAfterSubmitted',
    'isLimitTime',
    'limitTime',
  ],
  mark: ['markMode', 'markEndTime', 'markWeight', 'markCount', 'scoreType'],
  assign: ['taskDistributeType', 'finishType', 'subgroupSchemasId', 'selectMembers', 'selectGroups'],
} as const satisfies Record<string, (keyof QuesTaskSettings)[]>;
export type Section = keyof typeof sections;

/** The settings of one section, as far as they are there. */
export const sectionOf = (section: Section, settings: SavedSettings): SavedSettings =>
  Object.fromEntries(sections[section].filter((key) => key in settings).map((key) => [key, settings[key]]));

/** A time as the server takes it; empty where there is none. */
export function instant(date?: DateLike) {
  const read = date ? readDate(date) : undefined;
  return read?.isValid() ? read.toISOString() : '';
}

const DAY = 24 * 60;
/** Students get time for their marks after the task itself. */
export const markEndAfter = (start: DateLike) => instant(timeRangeByTargetTime(12 * DAY, start));
/** When marks are due that leave students days for them: as planned, unless the answers come too late for that. */
export const marksDue = (planned: string, end: DateLike) =>
  planned >= instant(readDate(end).add(1, 'day')) ? planned : instant(timeRangeByTargetTime(5 * DAY, end));

/** What a type of task begins with. */
export function defaultsOf(taskType: number, now: number) {
  const reviewType = getReviewTypeByTaskType(taskType);
  return {
    taskType,
    startDate: instant(now),
    endDate: instant(getInitTimeByTaskType(taskType, now)),
    repeatTime: taskType === TaskType.test ? 1 : 2,
    reviewType,
    showStandardAnswer: reviewType !== Review.never,
  };
}

/** A new task on a resource: for everybody, until the teacher says otherwise. */
export function newSettings(resourceType: number | undefined, now: number): QuesTaskSettings {
  const defaults = defaultsOf(getTaskTypeByType(resourceType), now);
  return {
    ...defaults,
    intervalDate: defaults.endDate,
    allowAfterSubmitted: false,
    isLimitTime: false,
    limitTime: 120,
    markMode: MarkMode.teacher,
    markEndTime: markEndAfter(now),
    markWeight: 0,
    markCount: 1,
    scoreType: 1,
    taskDistributeType: Distribution.everybody,
    finishType: defaults.taskType === TaskType.discussion ? Finish.alone : Finish.together,
    subgroupSchemasId: '',
    selectMembers: [],
    selectGroups: [],
    discussionChannelType: 0,
  };
}

export const isMarkedByStudents = (markMode?: number) => markMode === MarkMode.self || markMode === MarkMode.peers;

const changed = (saved: SavedSettings, settings: QuesTaskSettings, ...keys: (keyof QuesTaskSettings)[]) =>
  keys.some((key) => saved[key] !== settings[key]);
/** The user sees no more of a time than its minute. */
const moved = (
  saved: SavedSettings,
  settings: QuesTaskSettings,
  key: 'startDate' | 'endDate' | 'intervalDate' | 'markEndTime',
) => showDate(saved[key]) !== showDate(settings[key]);

export const judgeQuesBasicHasChange = (saved: SavedSettings, settings: QuesTaskSettings) =>
  changed(saved, settings, 'taskType', 'repeatTime', 'showStandardAnswer', 'allowAfterSubmitted', 'isLimitTime') ||
  changed(saved, settings, 'reviewType') ||
  moved(saved, settings, 'startDate') ||
  moved(saved, settings, 'endDate') ||
  (settings.isLimitTime && changed(saved, settings, 'limitTime')) ||
  (settings.reviewType === Review.timed && moved(saved, settings, 'intervalDate'));

export function judgeQuesMarkHasChange(saved: SavedSettings, settings: QuesTaskSettings) {
  if (changed(saved, settings, 'markMode')) return true;
  if (!isMarkedByStudents(settings.markMode)) return false;
  if (moved(saved, settings, 'markEndTime') || changed(saved, settings, 'markWeight')) return true;
  return settings.markMode === MarkMode.peers && changed(saved, settings, 'markCount', 'scoreType');
}

/** The people, groups or classes that are chosen one by one. */
export function chosenTargets({ taskDistributeType, selectMembers = [], selectGroups = [] }: SavedSettings) {
  if (taskDistributeType === Distribution.everybody) return [];
  return taskDistributeType === Distribution.persons ? selectMembers : selectGroups;
}

/** Who would lose the task that they have. */
export function droppedTargets(saved: SavedSettings, settings: QuesTaskSettings) {
  const chosen = new Set(chosenTargets(settings));
  return chosenTargets(saved).filter((id) => !chosen.has(id));
}
/** Would somebody? */
export const judgeQuesAssignOriginHasCancel = (saved: SavedSettings, settings: QuesTaskSettings) =>
  changed(saved, settings, 'subgroupSchemasId') || droppedTargets(saved, settings).length > 0;

export const judgeQuesAssignHasChange = (saved: SavedSettings, settings: QuesTaskSettings) =>
  judgeQuesAssignOriginHasCancel(saved, settings) || chosenTargets(saved).length !== chosenTargets(settings).length;

const markNames: Partial<Record<number, string>> = { [MarkMode.self]: '自评', [MarkMode.peers]: '互评' };
/** What students do once a task is over; else the task itself. */
export const lastPhase = (markMode: number) => markNames[markMode] ?? '答题';

/** Why students could not mark all that is answered. */
export const marksTooEarly = ({ markMode, markEndTime, endDate }: QuesTaskSettings) =>
  isMarkedByStudents(markMode) && markEndTime <= endDate
    ? `${lastPhase(markMode)}截止时间不能早于答题截止时间!`
    : undefined;

const nobody: Partial<Record<number, string>> = {
  [Distribution.persons]: '任务分配给个人时，成员不能为空!',
  [Distribution.groups]: '任务分配给小组时，分组不能为空!',
  [Distribution.classes]: '任务分配给班级时，班级不能为空!',
};
const missing: Record<Section, (settings: QuesTaskSettings) => string | undefined> = {
  basic({ startDate, endDate, reviewType, intervalDate }) {
    if (!startDate) return '请选择开始时间!';
    if (!endDate) return '请选择结束时间!';
    return reviewType === Review.timed && !intervalDate ? '请选择定时公布时间!' : undefined;
  },
  mark: ({ markMode, markEndTime }) =>
    isMarkedByStudents(markMode) && !markEndTime ? `请选择${lastPhase(markMode)}截止时间!` : undefined,
  assign: (settings) => (chosenTargets(settings).length ? undefined : nobody[settings.taskDistributeType]),
};

/** What has still to be chosen, or chosen anew, before a task can be sent, or a section of a published one. */
export const missingSetting = (settings: QuesTaskSettings, scope: Section | 'all') =>
  scope === 'all'
    ? (missing.basic(settings) ?? missing.mark(settings) ?? marksTooEarly(settings) ?? missing.assign(settings))
    : missing[scope](settings);
