import { type DateLike, readDate, showDate, timeRangeByTargetTime } from './dates';
import { isEmpty, isEqual } from './json';
import { getInitTimeByTaskType, getReviewTypeByTaskType, getTaskTypeByType, TaskType } from './tasks';
import { period } from './validate';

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
export type Section = 'basic' | 'mark' | 'assign';
type Setting = {
  /** none for what is only saved with the whole task */
  section: Section | undefined;
  /** The user sees no more of a time than its minute. */
  isTime?: true;
  /** Whether the user can change it, where that depends on others. Rules may have changed it unseen. */
  isOpen?: (settings: QuesTaskSettings) => boolean;
};

const isPeers = ({ markMode }: QuesTaskSettings) => markMode === MarkMode.peers;
const isByStudents = ({ markMode }: QuesTaskSettings) => isMarkedByStudents(markMode);
/** Who gets a published task changes, but not whether they are people, groups or classes, nor how they finish it. */
const isFixed = () => false;

/** Every setting: with which section it is saved, and what counts as a change of it. */
const fields: Record<keyof QuesTaskSettings, Setting> = {
  taskType: { section: 'basic' },
  startDate: { section: 'basic', isTime: true },
  endDate: { section: 'basic', isTime: true },
  repeatTime: { section: 'basic' },
  reviewType: { section: 'basic' },
  intervalDate: { section: 'basic', isTime: true, isOpen: ({ reviewType }) => reviewType === Review.timed },
  showStandardAnswer: { section: 'basic' },
  allowAfterSubmitted: { section: 'basic' },
  isLimitTime: { section: 'basic' },
  limitTime: { section: 'basic', isOpen: ({ isLimitTime }) => isLimitTime },
  markMode: { section: 'mark' },
  markEndTime: { section: 'mark', isTime: true, isOpen: isByStudents },
  markWeight: { section: 'mark', isOpen: isByStudents },
  markCount: { section: 'mark', isOpen: isPeers },
  scoreType: { section: 'mark', isOpen: isPeers },
  taskDistributeType: { section: 'assign', isOpen: isFixed },
  finishType: { section: 'assign', isOpen: isFixed },
  subgroupSchemasId: { section: 'assign' },
  selectMembers: { section: 'assign' },
  selectGroups: { section: 'assign' },
  discussionChannelType: { section: undefined },
};
const keys = Object.keys(fields) as (keyof QuesTaskSettings)[];
const pick = (settings: SavedSettings, isMeant: (key: keyof QuesTaskSettings) => boolean): SavedSettings =>
  Object.fromEntries(keys.filter((key) => key in settings && isMeant(key)).map((key) => [key, settings[key]]));

/** The settings of one section, as far as they are there. */
export const sectionOf = (section: Section, settings: SavedSettings) =>
  pick(settings, (key) => fields[key].section === section);

/** What the teacher sees of a setting. Nobody sees in which order people were chosen. */
const seen = (key: keyof QuesTaskSettings, value: unknown) => {
  if (fields[key].isTime) return showDate(value as string);
  return Array.isArray(value) ? [...value].sort() : value;
};
/** What the teacher has changed in a published task. */
export function changedSettings(before: SavedSettings, settings: QuesTaskSettings) {
  const hasChanged = (key: keyof QuesTaskSettings) =>
    fields[key].isOpen?.(settings) !== false && !isEqual(seen(key, before[key]), seen(key, settings[key]));
  // Whom a task is for is one choice: each scheme has groups of its own.
  const hasTargets = keys.some((key) => fields[key].section === 'assign' && hasChanged(key));
  return pick(settings, (key) => hasChanged(key) || (hasTargets && fields[key].section === 'assign'));
}
export const hasChanges = (section: Section, saved: SavedSettings, settings: QuesTaskSettings) =>
  !isEmpty(sectionOf(section, changedSettings(saved, settings)));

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
  saved.subgroupSchemasId !== settings.subgroupSchemasId || droppedTargets(saved, settings).length > 0;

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
    if (reviewType === Review.timed && !intervalDate) return '请选择定时公布时间!';
    // Each of two teachers may have moved one of them.
    return period('endDate', { startDate, endDate });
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
