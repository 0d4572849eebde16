import { HomeActions } from '#/actions';
import type { TaskSettings } from '#/actions/course/tasks';
import { showDate } from '#/domain/dates';
import { isSame } from '#/domain/json';
import type { ResourceNode } from '#/domain/records';
import { droppedTargets, type QuesTaskSettings, type SavedSettings } from '#/domain/taskSettings';
import { isInUse } from '#/domain/taskSettingsVersions';
import { getUpdateQuesTaskAssign, type moocWire, openPublished, type ordinaryWire } from '#/domain/taskSettingsWire';
import { isPublished } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';
import { needAnswer, toast_info } from '#/feedback/toast';
import { type Answer, isClearlyRefused, withData } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { quietly } from '#/net/request';
import { ask, put } from '#/session/session';
import { queryPublished } from './publishedTask';
import { confirmLoss } from './useTaskActions';
import { courseNow } from './useTaskForm';

type NewTask = {
  item: ResourceNode;
  settings: QuesTaskSettings;
  isMooc?: boolean;
  inClass?: boolean;
  wire: typeof ordinaryWire | typeof moocWire;
  /** where it isn't published as `wire` says */
  toNew?: (item: ResourceNode, settings: QuesTaskSettings) => TaskSettings;
};

/** What was sent of each resource without an answer. The teacher may have gone on to another form of it. */
const unanswered = new Map<string, QuesTaskSettings[]>();

/** The user sees no more of a time than its minute, and the school may list people in another order. */
const plain = (settings: QuesTaskSettings): QuesTaskSettings => ({
  ...settings,
  startDate: showDate(settings.startDate),
  endDate: showDate(settings.endDate),
  intervalDate: showDate(settings.intervalDate),
  markEndTime: showDate(settings.markEndTime),
  selectMembers: [...settings.selectMembers].sort(),
  selectGroups: [...settings.selectGroups].sort(),
});

/** Whether the school would be sent the same of both, as far as it tells what it has. */
function isThere(toWire: (settings: QuesTaskSettings) => object, wanted: QuesTaskSettings, saved: SavedSettings) {
  const told = Object.entries(saved).filter(([field]) => isInUse(field as keyof QuesTaskSettings, wanted));
  return isSame(toWire(plain(wanted)), toWire(plain({ ...wanted, ...Object.fromEntries(told) })));
}

/** Brings a task that was published without an answer to what the teacher wants by now. */
async function correct(
  { settings, wire }: NewTask,
  item: ResourceNode,
  saved: SavedSettings,
): Promise<Answer<unknown>> {
  if (droppedTargets(saved, settings).length && !(await confirmLoss())) return;
  if (item.type !== NodeType.questions)
    return ask(HomeActions.publishTasks({ data: wire.task(item, settings), needBack: false }));
  const sections = [
    [wire.basic, HomeActions.updatePublishRecordBasic],
    [wire.mark, HomeActions.updateMark],
    [getUpdateQuesTaskAssign, HomeActions.updatePublishRecordAssign],
  ] as const;
  for (const [toChange, change] of sections) {
    const payloadOf = (wanted: QuesTaskSettings) => toChange(item, wanted).payload;
    if (isThere(payloadOf, settings, saved)) continue;
    const answer = await ask(change({ data: payloadOf(settings) }));
    if (!answer?.success) return answer;
  }
  return { success: true, data: undefined };
}

/** The resource is published by now: by this teacher, who had no answer, or by a colleague, whose task stays as it is. */
async function goOn(task: NewTask, toNew: NonNullable<NewTask['toNew']>): Promise<Answer<unknown>> {
  const { item, settings, isMooc = false, inClass } = task;
  const sent = unanswered.get(item.id) ?? [];
  const found = sent.length ? await needAnswer(queryPublished({ item, isMooc })) : undefined;
  if (sent.length && !found?.success) return found;
  const now = found?.success ? found.data : undefined;
  const saved = now && openPublished(now.item, now.details, courseNow(), Date.now(), now.paper).saved;
  const has = (wanted: QuesTaskSettings) => saved && isThere((part) => toNew(item, part), wanted, saved);
  if (!now || !saved || !sent.some(has)) {
    put(HomeActions.getGroupResources({ group_id: item.group_id }));
    return void toast_info('其他人已发布该任务，可在“修改发布”中修改');
  }
  if (!has(settings)) {
    unanswered.set(item.id, [...sent, settings]);
    const corrected = await correct(task, now.item, saved);
    if (!corrected?.success) return corrected;
  }
  return ask(HomeActions.publishTasks({ data: toNew(item, settings), inClass, needBack: false, isThere: true }));
}

/** Publishes a resource, once: to publish what a colleague has just published would change their task. */
export async function publishNew(task: NewTask): Promise<Answer<unknown>> {
  const { item, settings, inClass, wire } = task;
  const { toNew = item.type === NodeType.questions ? wire.questions : wire.task } = task;
  const look = () => withData(HomeApi.classResourceInfo({ node_id: item.id }), isPublished);
  const send = async () => {
    const sent = unanswered.get(item.id) ?? [];
    const before = await needAnswer(look());
    if (before?.success && before.data) return goOn(task, toNew);
    // Whoever publishes what is published may lose what students have done meanwhile.
    if (!before?.success && !isClearlyRefused(before)) return;
    unanswered.set(item.id, [...sent, settings]);
    const answer = await ask(HomeActions.publishTasks({ data: toNew(item, settings), inClass, needBack: false }));
    if (answer) return answer;
    const after = await quietly(look);
    return after?.success && after.data ? goOn(task, toNew) : undefined;
  };
  const answer = await send();
  if (answer?.success) unanswered.delete(item.id);
  return answer;
}
