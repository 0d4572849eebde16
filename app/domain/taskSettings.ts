import { type DateLike, formatDate, readDate, timeRangeByTargetTime } from './dates';
import { isEmpty, isEqual } from './json';
import {
  DiscussionChannel,
  Distribution,
  Finish,
  getInitTimeByTaskType,
  getReviewTypeByTaskType,
  getTaskTypeByType,
  isMarkedByStudents,
  MarkMode,
  Review,
  TaskType,
} from './tasks';
import { periodProblem } from './validate';

/** The settings with which a resource is published as a task. Times are ISO strings, which can be compared. */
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
  /** students who haven't handed in by the end may do so later */
  allowAfterSubmitted: boolean;
  isLimitTime: boolean;
  /** minutes */
  limitTime: number;

  markMode: number;
  /** when students have to be done with their marks */
  markEndTime: string;
  /** deduction for students who don't mark, in percent */
  markWeight: number;
  /** how many papers each student marks */
  markCount: number;
  /** of several marks: 1 the average, 2 without the best and the worst */
  scoreType: number;

  taskDistributeType: number;
  finishType: number;
  /** the schema whose groups are chosen; empty where there is none */
  subgroupSchemasId: string;
  /** ids, including members who haven't loaded yet */
  selectMembers: string[];
  /** ids of groups or classes */
  selectGroups: string[];
  /** in a discussion: 1 keeps groups or classes apart */
  discussionChannelType: number;
};
/** The settings of a published task as the server has them, which may lack some. */
export type SavedSettings = Partial<QuesTaskSettings>;

/** The settings of a published question set are saved by section. */
export type Section = 'basic' | 'mark' | 'assign';
type Setting = {
  /** undefined if it is only saved with the whole task */
  section: Section | undefined;
  /** Times are compared by the minute, as the user sees them. */
  isTime?: true;
  /**
   * Whether the user can edit it, if that depends on other settings. Otherwise only a rule can have changed it, which
   * is no change by the user.
   */
  isEditable?: (settings: QuesTaskSettings) => boolean;
  /** A published task can get other recipients, but not another kind of recipients or another way to finish. */
  isFixed?: true;
};

const isPeers = ({ markMode }: QuesTaskSettings) => markMode === MarkMode.peers;
const isByStudents = ({ markMode }: QuesTaskSettings) => isMarkedByStudents(markMode);
const isForPersons = ({ taskDistributeType }: QuesTaskSettings) => taskDistributeType === Distribution.persons;
const isForGroups = ({ taskDistributeType }: QuesTaskSettings) =>
  taskDistributeType === Distribution.groups || taskDistributeType === Distribution.classes;

/** How each setting is saved and compared. */
const fields: Record<keyof QuesTaskSettings, Setting> = {
  taskType: { section: 'basic' },
  startDate: { section: 'basic', isTime: true },
  endDate: { section: 'basic', isTime: true },
  repeatTime: { section: 'basic' },
  reviewType: { section: 'basic' },
  intervalDate: { section: 'basic', isTime: true, isEditable: ({ reviewType }) => reviewType === Review.timed },
  showStandardAnswer: { section: 'basic' },
  allowAfterSubmitted: { section: 'basic' },
  isLimitTime: { section: 'basic' },
  limitTime: { section: 'basic', isEditable: ({ isLimitTime }) => isLimitTime },
  markMode: { section: 'mark' },
  markEndTime: { section: 'mark', isTime: true, isEditable: isByStudents },
  markWeight: { section: 'mark', isEditable: isByStudents },
  markCount: { section: 'mark', isEditable: isPeers },
  scoreType: { section: 'mark', isEditable: isPeers },
  taskDistributeType: { section: 'assign', isFixed: true },
  finishType: { section: 'assign', isFixed: true },
  subgroupSchemasId: { section: 'assign' },
  selectMembers: { section: 'assign', isEditable: isForPersons },
  selectGroups: { section: 'assign' },
  discussionChannelType: { section: undefined, isEditable: isForGroups },
};
const keys = Object.keys(fields) as (keyof QuesTaskSettings)[];
export const pick = (settings: SavedSettings, isIncluded: (key: keyof QuesTaskSettings) => boolean): SavedSettings =>
  Object.fromEntries(keys.filter((key) => key in settings && isIncluded(key)).map((key) => [key, settings[key]]));

/** The settings of one section that are set. */
export const sectionOf = (section: Section, settings: SavedSettings) =>
  pick(settings, (key) => fields[key].section === section);

/** A setting as the teacher sees it, for comparison. The order in which people were chosen doesn't matter. */
const visibleValue = (key: keyof QuesTaskSettings, value: unknown) => {
  if (fields[key].isTime) return formatDate(value as string);
  return Array.isArray(value) ? [...value].sort() : value;
};
/** The settings that the teacher has changed. */
export function changedSettings(before: SavedSettings, settings: QuesTaskSettings, isPublished = true) {
  const hasChanged = (key: keyof QuesTaskSettings) =>
    !(isPublished && fields[key].isFixed) &&
    fields[key].isEditable?.(settings) !== false &&
    !isEqual(visibleValue(key, before[key]), visibleValue(key, settings[key]));
  // The recipients are saved as a whole, since each schema has groups of its own.
  const hasTargets = keys.some((key) => fields[key].section === 'assign' && hasChanged(key));
  return pick(settings, (key) => hasChanged(key) || (hasTargets && fields[key].section === 'assign'));
}
export const hasChanges = (section: Section, saved: SavedSettings, settings: QuesTaskSettings) =>
  !isEmpty(sectionOf(section, changedSettings(saved, settings)));

/** An ISO string for the server; empty if the date is missing or invalid. */
export function toIsoTime(date?: DateLike) {
  const read = date ? readDate(date) : undefined;
  return read?.isValid() ? read.toISOString() : '';
}

/** Whether a published task is past its end. */
export const isPast = ({ endDate = '' }: SavedSettings, now: number) => endDate !== '' && endDate < toIsoTime(now);

const DAY_MINUTES = 24 * 60;
/** The default deadline for marking by students. */
export const defaultMarkEnd = (start: DateLike) => toIsoTime(timeRangeByTargetTime(12 * DAY_MINUTES, start));
/**
 * The deadline for marking by students: as planned, or moved if it would leave them less than a day after the task's
 * end.
 */
export const adjustedMarkEnd = (planned: string, end: DateLike) =>
  planned >= toIsoTime(readDate(end).add(1, 'day')) ? planned : toIsoTime(timeRangeByTargetTime(5 * DAY_MINUTES, end));

/** The defaults for a type of task. */
export function defaultsFor(taskType: number, now: number) {
  const reviewType = getReviewTypeByTaskType(taskType);
  return {
    taskType,
    startDate: toIsoTime(now),
    endDate: toIsoTime(getInitTimeByTaskType(taskType, now)),
    repeatTime: taskType === TaskType.test ? 1 : 2,
    reviewType,
    showStandardAnswer: reviewType !== Review.never,
  };
}

/** The settings of a new task on a resource. */
export function newSettings(resourceType: number | undefined, now: number): QuesTaskSettings {
  const defaults = defaultsFor(getTaskTypeByType(resourceType), now);
  return {
    ...defaults,
    intervalDate: defaults.endDate,
    allowAfterSubmitted: false,
    isLimitTime: false,
    limitTime: 120,
    markMode: MarkMode.teacher,
    markEndTime: defaultMarkEnd(now),
    markWeight: 0,
    markCount: 1,
    scoreType: 1,
    taskDistributeType: Distribution.everybody,
    finishType: defaults.taskType === TaskType.discussion ? Finish.alone : Finish.together,
    subgroupSchemasId: '',
    selectMembers: [],
    selectGroups: [],
    discussionChannelType: DiscussionChannel.shared,
  };
}

/** The ids of the chosen people, groups or classes. */
export function chosenTargets({ taskDistributeType, selectMembers = [], selectGroups = [] }: SavedSettings) {
  if (taskDistributeType === Distribution.everybody) return [];
  return taskDistributeType === Distribution.persons ? selectMembers : selectGroups;
}

/** Recipients of the saved task who would lose it. */
export function droppedTargets(saved: SavedSettings, settings: QuesTaskSettings) {
  const chosen = new Set(chosenTargets(settings));
  return chosenTargets(saved).filter((id) => !chosen.has(id));
}
/** Whether any recipient would lose the task. */
export const judgeQuesAssignOriginHasCancel = (saved: SavedSettings, settings: QuesTaskSettings) =>
  saved.subgroupSchemasId !== settings.subgroupSchemasId || droppedTargets(saved, settings).length > 0;

const markNames: Partial<Record<number, string>> = { [MarkMode.self]: '自评', [MarkMode.peers]: '互评' };
/** The name of the last phase: marking by students, or else answering. */
export const lastPhase = (markMode: number) => markNames[markMode] ?? '答题';

/** The problem if students would have to finish marking before all answers are in. */
export const marksTooEarly = ({ markMode, markEndTime, endDate }: QuesTaskSettings) =>
  isMarkedByStudents(markMode) && markEndTime && markEndTime <= endDate
    ? `${lastPhase(markMode)}截止时间不能早于答题截止时间!`
    : undefined;

const emptyTargetProblems: Partial<Record<number, string>> = {
  [Distribution.persons]: '任务分配给个人时，成员不能为空!',
  [Distribution.groups]: '任务分配给小组时，分组不能为空!',
  [Distribution.classes]: '任务分配给班级时，班级不能为空!',
};
const sectionProblems: Record<Section, (settings: QuesTaskSettings) => string | undefined> = {
  basic(settings) {
    const { startDate, endDate, reviewType, intervalDate } = settings;
    if (!startDate) return '请选择开始时间!';
    if (!endDate) return '请选择结束时间!';
    if (reviewType === Review.timed && !intervalDate) return '请选择定时公布时间!';
    // Two teachers may each have changed one of them.
    return periodProblem('endDate', { startDate, endDate }) ?? marksTooEarly(settings);
  },
  mark: (settings) =>
    isMarkedByStudents(settings.markMode) && !settings.markEndTime
      ? `请选择${lastPhase(settings.markMode)}截止时间!`
      : marksTooEarly(settings),
  assign: (settings) => (chosenTargets(settings).length ? undefined : emptyTargetProblems[settings.taskDistributeType]),
};

/** The first setting that is missing or invalid before a task, or a section of a published one, can be sent. */
export const missingSetting = (settings: QuesTaskSettings, scope: Section | 'all') =>
  scope === 'all'
    ? (sectionProblems.basic(settings) ?? sectionProblems.mark(settings) ?? sectionProblems.assign(settings))
    : sectionProblems[scope](settings);
