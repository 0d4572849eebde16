import { readDate } from './dates';
import { classSchemaId } from './subgroups';
import {
  Distribution,
  defaultsOf,
  Finish,
  instant,
  isMarkedByStudents,
  lastPhase,
  MarkMode,
  markEndAfter,
  marksDue,
  marksTooEarly,
  type QuesTaskSettings,
  Review,
  type SavedSettings,
} from './taskSettings';
import { type Grouping, getDefaultSubgroupSchemasId } from './taskSettingsTargets';
import { getInitTimeByTaskType, TaskType } from './tasks';
import { period } from './validate';

/** What comes of a change that the user has asked for. */
export type Outcome = {
  /** why everything stays as it is */
  refused?: string;
  change?: SavedSettings;
  /** what the user has to know of it */
  notice?: string;
  /** the change if the results are to come out just when the task ends: the user decides */
  together?: SavedSettings;
};

/** What a rule looks at beside the settings. */
type Circumstances = {
  now: number;
  isPublished: boolean;
  /** published, and its time is up */
  isOver: boolean;
  saved: SavedSettings;
  grouping: Grouping;
};

type Rules = {
  [Key in keyof QuesTaskSettings]?: (
    value: QuesTaskSettings[Key],
    settings: QuesTaskSettings,
    at: Circumstances,
  ) => Outcome;
};

/** For every task. */
const commonRules: Rules = {
  taskDistributeType(taskDistributeType, { taskType, finishType }, { grouping }) {
    const change = { taskDistributeType, finishType, subgroupSchemasId: '', selectGroups: [] };
    if (taskDistributeType === Distribution.classes) {
      return { change: { ...change, subgroupSchemasId: classSchemaId(grouping.schemas), finishType: Finish.alone } };
    }
    if (taskDistributeType !== Distribution.groups) return { change };
    return {
      change: {
        ...change,
        subgroupSchemasId: getDefaultSubgroupSchemasId(grouping),
        finishType: taskType === TaskType.discussion ? Finish.alone : Finish.together,
      },
      notice: grouping.schemas.length ? undefined : '未获取到分组信息，请创建分组或刷新课程',
    };
  },
  subgroupSchemasId: (subgroupSchemasId, before) =>
    subgroupSchemasId === before.subgroupSchemasId ? {} : { change: { subgroupSchemasId, selectGroups: [] } },
  finishType: (finishType, { taskType }) =>
    finishType === Finish.together && taskType === TaskType.discussion
      ? { refused: '讨论不允许发布为班级/小组合作!' }
      : { change: { finishType } },
};

const MINUTE = 60_000;

/** Results come out after the last phase of a task. */
const lastEnd = ({ markMode, endDate, markEndTime }: QuesTaskSettings) =>
  isMarkedByStudents(markMode) ? markEndTime : endDate;
/** The first moment for them: as answers end, but only after the marks of students. */
const firstResults = (settings: QuesTaskSettings) =>
  isMarkedByStudents(settings.markMode) ? instant(readDate(settings.markEndTime).valueOf() + MINUTE) : settings.endDate;

/** For question sets, with all that can be set. */
const questionRules: Rules = {
  ...commonRules,
  taskType(taskType, settings, { now, isOver }) {
    if (isOver) return { change: { taskType } };
    const defaults = defaultsOf(taskType, now);
    return { change: { ...defaults, intervalDate: firstResults({ ...settings, ...defaults }) } };
  },
  reviewType(reviewType, settings, { isPublished, saved }) {
    const isHandedIn = reviewType === Review.handedIn;
    if (isHandedIn && [settings, saved].some(({ markMode }) => isMarkedByStudents(markMode)))
      return { refused: '设置学生自评或互评时，无法选择提交后公布答案' };
    const usual = (isPublished && saved.repeatTime) || 2;
    return {
      change: {
        reviewType,
        intervalDate: firstResults(settings),
        showStandardAnswer: reviewType !== Review.never,
        repeatTime: isHandedIn ? 1 : usual,
      },
    };
  },
  markMode(markMode, settings, { isPublished, saved }) {
    const byStudents = isMarkedByStudents(markMode);
    if (byStudents && [settings, saved].some(({ reviewType }) => reviewType === Review.handedIn))
      return { refused: '设置提交后公布答案时，无法选择学生自评或互评' };
    const markEndTime = markEndAfter(settings.startDate);
    const { intervalDate, endDate } = settings;
    const usual = isPublished ? intervalDate : endDate;
    const afterMarks = firstResults({ ...settings, markMode, markEndTime });
    return { change: { markMode, markEndTime, intervalDate: byStudents ? afterMarks : usual } };
  },
};

/** For a question set that is published in a hurry. */
const quickRules: Rules = {
  taskType: (taskType, _, { now }) => ({ change: defaultsOf(taskType, now) }),
  reviewType(reviewType, { taskType, markMode }, { now }) {
    const isHandedIn = reviewType === Review.handedIn;
    return {
      change: {
        reviewType,
        intervalDate: instant(getInitTimeByTaskType(taskType, now)),
        showStandardAnswer: reviewType !== Review.never,
        repeatTime: isHandedIn ? 1 : 2,
        // Chosen before, on the page with all settings.
        markMode: isHandedIn ? MarkMode.teacher : markMode,
      },
    };
  },
};

/** For a question set of a MOOC course, which only teachers mark. */
const moocRules: Rules = {
  taskType: questionRules.taskType,
  reviewType: (reviewType, { endDate }) => ({ change: { reviewType, intervalDate: endDate } }),
};

export type TimeField = 'startDate' | 'endDate' | 'intervalDate' | 'markEndTime';
/** Looks at settings that hold the new time already. */
type TimeRule = (chosen: TimeField, settings: QuesTaskSettings, at: Circumstances) => string | undefined;

const inPeriod =
  (of: string): TimeRule =>
  (chosen, times) =>
    chosen === 'startDate' || chosen === 'endDate' ? period(chosen, times, undefined, of) : undefined;
const refuse =
  (
    field: TimeField,
    isWrong: (settings: QuesTaskSettings, at: Circumstances) => boolean,
    text: (settings: QuesTaskSettings) => string,
  ): TimeRule =>
  (chosen, settings, at) =>
    chosen === field && isWrong(settings, at) ? text(settings) : undefined;

/** The first one that a new time breaks tells why it can't be. */
const commonTimes: TimeRule[] = [
  inPeriod(''),
  refuse(
    'endDate',
    ({ endDate }, { now, isPublished }) => !isPublished && endDate < instant(now),
    () => '截止时间不能小于当前时间!',
  ),
];

const questionTimes: TimeRule[] = [
  inPeriod('答题'),
  refuse(
    'endDate',
    ({ endDate }, { now }) => endDate < instant(now + MINUTE),
    () => '答题截止时间必须大于当前时间',
  ),
  refuse(
    'endDate',
    ({ endDate, markMode, markEndTime }, { isPublished }) =>
      isPublished && isMarkedByStudents(markMode) && endDate > markEndTime,
    ({ markMode }) => `答题截止时间不能大于${lastPhase(markMode)}截止时间!`,
  ),
  refuse(
    'intervalDate',
    ({ endDate }) => !endDate,
    () => '请先选择答题截止时间!',
  ),
  refuse(
    'intervalDate',
    (settings) => settings.intervalDate <= lastEnd(settings),
    ({ markMode }) => `定时公布时间必须大于${lastPhase(markMode)}截止时间!`,
  ),
  (chosen, settings) => (chosen === 'markEndTime' ? marksTooEarly(settings) : undefined),
];

/** How one kind of task is set. */
export type Policy = {
  rules: Rules;
  times: TimeRule[];
  /** what its page leaves out, as its times see it */
  unseen?: SavedSettings;
  /** results stay at their time when the task ends earlier; else the teacher decides */
  keepsResults?: boolean;
};
export const commonPolicy: Policy = { rules: commonRules, times: commonTimes };
export const questionPolicy: Policy = { rules: questionRules, times: questionTimes };
export const quickPolicy: Policy = {
  rules: quickRules,
  times: questionTimes,
  unseen: { markMode: MarkMode.teacher },
};
export const moocPolicy: Policy = { ...quickPolicy, rules: moocRules, keepsResults: true };

/** What has no rule of its own just takes the new value. */
export const changeSetting = <Key extends keyof QuesTaskSettings>(
  { rules }: Policy,
  key: Key,
  value: QuesTaskSettings[Key],
  settings: QuesTaskSettings,
  at: Circumstances,
): Outcome => rules[key]?.(value, settings, at) ?? { change: { [key]: value } };

const later = (a: string, b: string) => (a > b ? a : b);

/** Another end may move what comes after it. */
function moveEnd({ endDate, intervalDate, markMode, reviewType }: QuesTaskSettings, isPublished: boolean): Outcome {
  if (isMarkedByStudents(markMode)) {
    if (!isPublished) return { change: { endDate } };
    const notice =
      '修改提交截止时间会保留自评/互评的批改记录，如果有新的提交记录，需要教师手动批改。\n如果想让这些学生参与到自评/互评中，可以在提交记录页面【重新发起自评/互评】。';
    return { change: { endDate }, notice };
  }
  if (reviewType !== Review.timed) return { change: { endDate } };
  return {
    change: { endDate, intervalDate: later(intervalDate, endDate) },
    together: { endDate, intervalDate: endDate },
  };
}

/** Takes a time that the user has picked, unless it breaks one of the rules. */
export function pickTime(
  { times, unseen, keepsResults }: Policy,
  field: TimeField,
  time: string,
  before: QuesTaskSettings,
  at: Circumstances,
): Outcome {
  const settings = { ...before, ...unseen, [field]: time };
  for (const rule of times) {
    const refused = rule(field, settings, at);
    if (refused) return { refused };
  }
  if (field !== 'endDate') return { change: { [field]: time } };
  const { together, ...moved } = moveEnd(settings, at.isPublished);
  return keepsResults ? moved : { ...moved, together };
}

/**
 * The settings of a new task after a change. Students have days for their marks once all is answered, whichever time was
 * set first, and the results wait for them.
 */
export function inOrder({ unseen }: Policy, before: QuesTaskSettings, change: SavedSettings = {}): QuesTaskSettings {
  const settings = { ...before, ...change };
  const { markMode, endDate, intervalDate } = settings;
  if (!isMarkedByStudents(markMode)) return settings;
  if (markMode !== before.markMode || endDate !== before.endDate)
    settings.markEndTime = marksDue(settings.markEndTime, endDate);
  return { ...settings, intervalDate: later(intervalDate, firstResults({ ...settings, ...unseen })) };
}
