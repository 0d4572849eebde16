import type { Paper } from './questions';
import type { Member, ResourceNode, TaskDetails } from './records';
import {
  chosenTargets,
  isPast,
  newSettings,
  type QuesTaskSettings,
  type SavedSettings,
  sectionOf,
  toIsoTime,
} from './taskSettings';
import { type Grouping, rebuildDistribution } from './taskSettingsTargets';
import { Distribution, Finish, isPublished, TaskType } from './tasks';
import { NO, YES } from './yesNo';

const yesNo = (value: boolean) => (value ? YES : NO);

type Item = Pick<ResourceNode, 'id' | 'group_id' | 'published' | 'finish_type'>;

const courseOf = ({ group_id = '' }: Item) => group_id;
const times = ({ startDate, endDate }: QuesTaskSettings) => ({ start_time: startDate, end_time: endDate });

/** The ids of the recipients; for everybody, that of the course. */
const targetIds = (item: Item, settings: QuesTaskSettings) =>
  settings.taskDistributeType === Distribution.everybody ? [courseOf(item)] : chosenTargets(settings);
const target = ({ taskDistributeType, finishType }: QuesTaskSettings) => ({
  assign_to_type: taskDistributeType === Distribution.classes ? Distribution.groups : taskDistributeType,
  finish_type: finishType,
});

/** Common to all publications. */
const publication = (item: Item, settings: QuesTaskSettings) => ({
  ...times(settings),
  ...target(settings),
  assign_to_ids: targetIds(item, settings).join(),
  group_id: courseOf(item),
  course_type: 2,
  notice: 2,
  task_type: settings.taskType,
});

/** Publishes any resource except question sets, or changes its task. */
export function getPutTaskInfo(item: Item, settings: QuesTaskSettings) {
  const { taskType, taskDistributeType, discussionChannelType, allowAfterSubmitted } = settings;
  const common = { ...publication(item, settings), isPublished: isPublished(item) };
  if (taskType !== TaskType.discussion)
    return { ...common, activity_node_ids: [item.id], is_allow_after_submitted: allowAfterSubmitted };
  const isClasses = taskDistributeType === Distribution.classes;
  return {
    ...common,
    activity_node_id: item.id,
    discussion_channel_type: discussionChannelType,
    ...((isClasses || taskDistributeType === Distribution.groups) && { is_class_task: isClasses }),
  };
}

const results = (settings: QuesTaskSettings) => ({
  answer_visible: settings.reviewType,
  answer_visible_time: settings.intervalDate,
  repetition: yesNo(settings.repeatTime > 1),
  repetition_num: settings.repeatTime - 1,
});
const answering = (settings: QuesTaskSettings) => ({
  ...results(settings),
  show_standard_answer: yesNo(settings.showStandardAnswer),
});
const limit = ({ isLimitTime, limitTime }: QuesTaskSettings) => ({
  is_limit_time: yesNo(isLimitTime),
  limit_time: limitTime,
});
const marking = (settings: QuesTaskSettings) => ({
  mark_mode: settings.markMode,
  mark_count: settings.markCount,
  mark_end_time: settings.markEndTime,
  un_assess_down_weight: settings.markWeight,
  score_type: settings.scoreType,
});

const questionsPublication = (item: Item, settings: QuesTaskSettings) => ({
  ...publication(item, settings),
  activity_node_id: item.id,
  is_allow_after_submitted: settings.allowAfterSubmitted,
});

/** Publishes a question set for everybody, without settings for marking and time limits. */
export const getQuickQuesTaskInfo = (item: Item, settings: QuesTaskSettings) => ({
  ...questionsPublication(item, { ...settings, taskDistributeType: Distribution.everybody }),
  push_paper: { ...answering(settings), delayed: 2 },
  un_assess_down_weight: 0,
});

/** Publishes a question set with all its settings. */
export const getPutQuesTaskInfo = (item: Item, settings: QuesTaskSettings) => ({
  ...questionsPublication(item, settings),
  push_paper: { ...answering(settings), ...limit(settings), delayed: 2 },
  ...marking(settings),
});

/** Identifies a published question set. */
const changeOf = (item: Item, { taskType }: QuesTaskSettings) => ({
  group_id: courseOf(item),
  node_task_type: { node_id: item.id, task_type: taskType },
});

/** A change of one section: the request, and the settings that are saved by it. */
export const getUpdateQuesTaskBasic = (item: Item, settings: QuesTaskSettings) => ({
  payload: {
    ...changeOf(item, settings),
    ...times(settings),
    push_paper: { ...answering(settings), ...limit(settings) },
    is_allow_after_submitted: settings.allowAfterSubmitted,
  },
  update: sectionOf('basic', settings),
});

export const getUpdateQuesTaskMark = (item: Item, settings: QuesTaskSettings) => ({
  payload: { ...changeOf(item, settings), ...marking(settings) },
  update: sectionOf('mark', settings),
});

export const getUpdateQuesTaskAssign = (item: Item, settings: QuesTaskSettings) => ({
  payload: { ...changeOf(item, settings), ...target(settings), assign_to_ids: targetIds(item, settings) },
  update: sectionOf('assign', settings),
});

/** The requests of a settings page: for a whole task, or for a section of a published one. */
export const ordinaryWire = {
  task: getPutTaskInfo,
  questions: getPutQuesTaskInfo,
  basic: getUpdateQuesTaskBasic,
  mark: getUpdateQuesTaskMark,
};

/** The way to finish can't be chosen in a MOOC course: it stays as it was published. */
const moocPublication = (item: Item, settings: QuesTaskSettings) => ({
  ...publication(item, settings),
  finish_type: (isPublished(item) && item.finish_type) || Finish.together,
});

/** The same for MOOC courses, whose tasks have fewer settings: the server keeps its own for the others. */
export const moocWire = {
  task: (item: Item, settings: QuesTaskSettings) => ({
    ...moocPublication(item, settings),
    isPublished: isPublished(item),
    ...(settings.taskType === TaskType.discussion ? { activity_node_id: item.id } : { activity_node_ids: [item.id] }),
  }),
  questions: (item: Item, settings: QuesTaskSettings) => ({
    ...moocPublication(item, settings),
    activity_node_id: item.id,
    push_paper: { ...results(settings), delayed: 2 },
    mark_mode: settings.markMode,
  }),
  basic: (item: Item, settings: QuesTaskSettings) => ({
    payload: { ...changeOf(item, settings), ...times(settings), push_paper: results(settings) },
    update: sectionOf('basic', settings),
  }),
  mark: (item: Item, settings: QuesTaskSettings) => ({
    payload: { ...changeOf(item, settings), mark_mode: settings.markMode },
    update: sectionOf('mark', settings),
  }),
};

/** Stands in for the details of a published task, which MOOC courses don't have. */
export const moocDetails: TaskDetails = { assign_to_type: Distribution.everybody, detail_tasks: [] };

/** Removes settings that the server didn't send. */
const withoutMissing = (settings: { [Key in keyof QuesTaskSettings]?: QuesTaskSettings[Key] | undefined }) =>
  Object.fromEntries(
    Object.entries(settings).filter(([, value]) => value !== undefined && value !== ''),
  ) as SavedSettings;

/** The saved settings from the resource and its task. */
const savedTask = (item: ResourceNode, details: TaskDetails) =>
  withoutMissing({
    taskType: item.task_type,
    // The resource may be stale.
    startDate: toIsoTime(details.start_time ?? item.start_time),
    endDate: toIsoTime(details.end_time ?? item.end_time),
    allowAfterSubmitted: details.is_allow_after_submitted ?? false,
    finishType: details.finish_type,
    discussionChannelType: details.discussion_channel_type,
  });

/** The saved settings from the question set. */
function savedPaper({ publish_record }: Paper) {
  if (!publish_record) return {};
  const { repetition_num, mark_mode: marks, ...paper } = publish_record;
  return withoutMissing({
    repeatTime: repetition_num === undefined ? undefined : repetition_num + 1,
    reviewType: paper.answer_visible,
    intervalDate: toIsoTime(paper.answer_visible_time),
    showStandardAnswer: paper.show_standard_answer === YES,
    isLimitTime: paper.is_limit_time === YES,
    limitTime: paper.limit_time,
    markMode: marks?.mark_mode,
    markCount: marks?.mark_count,
    markEndTime: toIsoTime(marks?.mark_end_time),
    markWeight: marks?.un_assess_down_weight,
    scoreType: marks?.score_type,
  });
}

/** The initial state of a settings page. */
export type OpenedSettings = {
  settings: QuesTaskSettings;
  /** of a published task: the settings on the server */
  saved?: SavedSettings;
  /** the settings without the teacher's unsaved changes, if `settings` have some already */
  base?: QuesTaskSettings;
};

/**
 * The settings of a published task, merged from all records that have some of them; only question sets have a `paper`.
 */
export function openPublished(
  item: ResourceNode,
  details: TaskDetails,
  course: Grouping & { members: Member[] },
  now: number,
  paper?: Paper,
): OpenedSettings {
  const fromServer = { ...savedTask(item, details), ...(paper && savedPaper(paper)) };
  const saved = { ...fromServer, ...rebuildDistribution(details, course, { isOver: isPast(fromServer, now) }) };
  return { settings: { ...newSettings(item.type, now), ...saved }, saved };
}
