import { readDate } from './dates';
import { classSchemaId } from './subgroups';
import {
  adjustedMarkEnd,
  defaultMarkEnd,
  defaultsFor,
  lastPhase,
  marksTooEarly,
  pick,
  type QuesTaskSettings,
  type SavedSettings,
  toIsoTime,
} from './taskSettings';
import { type Grouping, getDefaultSubgroupSchemasId } from './taskSettingsTargets';
import { Distribution, Finish, getInitTimeByTaskType, isMarkedByStudents, MarkMode, Review, TaskType } from './tasks';
import { periodProblem } from './validate';

/** The result of a change by the user. */
export type Outcome = {
  /** why the change was rejected */
  refused?: string;
  change?: SavedSettings;
  /** shown to the user after the change */
  notice?: string;
  /** an alternative that the user can choose: results are published when the task ends */
  together?: SavedSettings;
};

/** What rules depend on besides the settings. */
type RuleContext = {
  now: number;
  isPublished: boolean;
  /** published, and past its end */
  isOver: boolean;
  saved: SavedSettings;
  /** the settings without unsaved changes */
  base: QuesTaskSettings;
  grouping: Grouping;
};

type Rules = {
  [Key in keyof QuesTaskSettings]?: (
    value: QuesTaskSettings[Key],
    settings: QuesTaskSettings,
    context: RuleContext,
  ) => Outcome;
};

/** For all tasks. */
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

const MINUTE_MS = 60_000;

/** When the last phase of a task ends. */
const lastEnd = ({ markMode, endDate, markEndTime }: QuesTaskSettings) =>
  isMarkedByStudents(markMode) ? markEndTime : endDate;
/** The earliest time for results: the end of the task, or a minute after marking by students ends. */
const earliestResults = (settings: QuesTaskSettings) =>
  isMarkedByStudents(settings.markMode)
    ? toIsoTime(readDate(settings.markEndTime).valueOf() + MINUTE_MS)
    : settings.endDate;

/** For question sets, on the page with all settings. */
const questionRules: Rules = {
  ...commonRules,
  taskType(taskType, settings, { now, isOver }) {
    if (isOver) return { change: { taskType } };
    const defaults = defaultsFor(taskType, now);
    return { change: { ...defaults, intervalDate: earliestResults({ ...settings, ...defaults }) } };
  },
  reviewType(reviewType, settings, { isPublished, saved }) {
    const isHandedIn = reviewType === Review.handedIn;
    if (isHandedIn && [settings, saved].some(({ markMode }) => isMarkedByStudents(markMode)))
      return { refused: '设置学生自评或互评时，无法选择提交后公布答案' };
    const usual = (isPublished && saved.repeatTime) || 2;
    return {
      change: {
        reviewType,
        intervalDate: earliestResults(settings),
        showStandardAnswer: reviewType !== Review.never,
        repeatTime: isHandedIn ? 1 : usual,
      },
    };
  },
  markMode(markMode, settings, { now, isPublished, saved }) {
    const byStudents = isMarkedByStudents(markMode);
    if (byStudents && [settings, saved].some(({ reviewType }) => reviewType === Review.handedIn))
      return { refused: '设置提交后公布答案时，无法选择学生自评或互评' };
    const { startDate, intervalDate, endDate } = settings;
    const markEndTime = adjustedMarkEnd(defaultMarkEnd(startDate), later(endDate, toIsoTime(now)));
    const usual = isPublished ? intervalDate : endDate;
    const afterMarks = earliestResults({ ...settings, markMode, markEndTime });
    return { change: { markMode, markEndTime, intervalDate: byStudents ? afterMarks : usual } };
  },
};

/** For question sets, on the page for quick publishing. */
const quickRules: Rules = {
  taskType: (taskType, _, { now }) => ({ change: defaultsFor(taskType, now) }),
  reviewType(reviewType, { taskType, endDate, markMode }, { now }) {
    const isHandedIn = reviewType === Review.handedIn;
    return {
      change: {
        reviewType,
        intervalDate: later(toIsoTime(getInitTimeByTaskType(taskType, now)), endDate),
        showStandardAnswer: reviewType !== Review.never,
        repeatTime: isHandedIn ? 1 : 2,
        // It may have been chosen on the page with all settings.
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
/** Checks a new time. `settings` already contain it. */
type TimeRule = (chosen: TimeField, settings: QuesTaskSettings, context: RuleContext) => string | undefined;

const periodRule =
  (of: string): TimeRule =>
  (chosen, times) =>
    chosen === 'startDate' || chosen === 'endDate' ? periodProblem(chosen, times, undefined, of) : undefined;
const refuseIf =
  (
    field: TimeField,
    isWrong: (settings: QuesTaskSettings, context: RuleContext) => boolean,
    text: (settings: QuesTaskSettings) => string,
  ): TimeRule =>
  (chosen, settings, context) =>
    chosen === field && isWrong(settings, context) ? text(settings) : undefined;

/** The first rule that a new time breaks gives the message. */
const commonTimes: TimeRule[] = [
  periodRule(''),
  refuseIf(
    'endDate',
    ({ endDate }, { now, isPublished }) => !isPublished && endDate < toIsoTime(now),
    () => '截止时间不能小于当前时间!',
  ),
];

const questionTimes: TimeRule[] = [
  periodRule('答题'),
  refuseIf(
    'endDate',
    ({ endDate }, { now }) => endDate < toIsoTime(now + MINUTE_MS),
    () => '答题截止时间必须大于当前时间',
  ),
  refuseIf(
    'endDate',
    ({ endDate, markMode, markEndTime }, { isPublished }) =>
      isPublished && isMarkedByStudents(markMode) && endDate > markEndTime,
    ({ markMode }) => `答题截止时间不能大于${lastPhase(markMode)}截止时间!`,
  ),
  refuseIf(
    'intervalDate',
    ({ endDate }) => !endDate,
    () => '请先选择答题截止时间!',
  ),
  refuseIf(
    'intervalDate',
    (settings) => settings.intervalDate <= lastEnd(settings),
    ({ markMode }) => `定时公布时间必须大于${lastPhase(markMode)}截止时间!`,
  ),
  (chosen, settings) => (chosen === 'markEndTime' ? marksTooEarly(settings) : undefined),
];

/** The rules of one settings page. */
export type Policy = {
  rules: Rules;
  times: TimeRule[];
  /** overrides for the time rules, in place of settings that the page doesn't show */
  unseen?: SavedSettings;
  /** keeps the time of the results when the end changes; otherwise the teacher chooses */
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

/**
 * Applies a choice, and what follows from it by its rule. Who returns to the choice in `base` gets back the settings that
 * belong to it.
 */
export function changeSetting<Key extends keyof QuesTaskSettings>(
  { rules }: Policy,
  key: Key,
  value: QuesTaskSettings[Key],
  settings: QuesTaskSettings,
  context: RuleContext,
): Outcome {
  const outcome = rules[key]?.(value, settings, context) ?? { change: { [key]: value } };
  const { change } = outcome;
  if (!change || value !== context.base[key]) return outcome;
  const restored = pick(context.base, (field) => field in change);
  // The task may end later by now.
  if (restored.markEndTime && marksTooEarly({ ...settings, ...restored })) restored.markEndTime = change.markEndTime;
  if (restored.intervalDate)
    restored.intervalDate = later(restored.intervalDate, earliestResults({ ...settings, ...restored }));
  return { ...outcome, change: restored };
}

const later = (a: string, b: string) => (a > b ? a : b);

/** Changes the end, and the time of the results if it would be earlier. */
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

/** Applies a time that the user has picked, unless it breaks a rule. */
export function pickTime(
  { times, unseen, keepsResults }: Policy,
  field: TimeField,
  time: string,
  before: QuesTaskSettings,
  context: RuleContext,
): Outcome {
  const settings = { ...before, ...unseen, [field]: time };
  for (const rule of times) {
    const refused = rule(field, settings, context);
    if (refused) return { refused };
  }
  if (field === 'markEndTime')
    return { change: { markEndTime: time, intervalDate: later(settings.intervalDate, earliestResults(settings)) } };
  if (field !== 'endDate') return { change: { [field]: time } };
  const { together, ...moved } = moveEnd(settings, context.isPublished);
  return keepsResults ? moved : { ...moved, together };
}

/**
 * Applies a change to a new task and adjusts the later times: students get days for marking after the task's end,
 * whichever time was set first, and results are published after that.
 */
export function applyChange(
  { unseen }: Policy,
  before: QuesTaskSettings,
  change: SavedSettings = {},
): QuesTaskSettings {
  const settings = { ...before, ...change };
  const { markMode, endDate, intervalDate } = settings;
  if (!isMarkedByStudents(markMode)) return settings;
  if (markMode !== before.markMode || endDate !== before.endDate)
    settings.markEndTime = adjustedMarkEnd(settings.markEndTime, endDate);
  return { ...settings, intervalDate: later(intervalDate, earliestResults({ ...settings, ...unseen })) };
}

/**
 * The few minutes of an exercise count from its publication: until the teacher has chosen a time, both follow the clock.
 */
export function withPresentTimes(settings: QuesTaskSettings, now: number): QuesTaskSettings {
  const { taskType, intervalDate } = settings;
  const { startDate, endDate } = defaultsFor(taskType, now);
  const isProposed =
    taskType === TaskType.practice &&
    settings.startDate < startDate &&
    settings.endDate === toIsoTime(getInitTimeByTaskType(taskType, settings.startDate));
  return isProposed ? { ...settings, startDate, endDate, intervalDate: later(intervalDate, endDate) } : settings;
}
