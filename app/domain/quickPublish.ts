import type { ResourceNode, TeachingClass } from './records';

import { DiscussionChannel, Distribution, Finish, getTaskTypeByType, MarkMode, Review, TaskType } from './tasks';
import { NodeType } from './tree';
import { NO, YES } from './yesNo';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

/** Durations of a task on a question set, in minutes. */
export const Question_Simple_Task_Time = [
  { label: '5分钟', value: 5 },
  { label: '10分钟', value: 10 },
  { label: '15分钟', value: 15 },
  { label: '20分钟', value: 20 },
  { label: '30分钟', value: 30 },
  { label: '1小时', value: 60 },
  { label: '2小时', value: 120 },
];
/** Durations of a task on any other resource, in days. */
export const Common_Simple_Task_Time = [
  { label: '1天', value: 1 },
  { label: '3天', value: 3 },
  { label: '1周', value: 7 },
  { label: '2周', value: 14 },
  { label: '1月', value: 30 },
  { label: '2月', value: 60 },
  { label: '4月', value: 120 },
];

type Node = Pick<ResourceNode, 'id' | 'group_id' | 'type' | 'start_time' | 'task_id' | 'task_type'>;
const isQuestions = ({ type }: Node) => type === NodeType.questions;

/** The durations to choose from, and the default. */
export const durationsFor = (node: Node) =>
  isQuestions(node)
    ? { lengths: Question_Simple_Task_Time, usual: 120 }
    : { lengths: Common_Simple_Task_Time, usual: 7 };

const toIso = (moment: number) => new Date(moment).toISOString();
const endOf = (node: Node, length: number, now: number) =>
  toIso(now + length * (isQuestions(node) ? MINUTE_MS : DAY_MS));

/** Default settings for a question set: the teacher marks it within a week, and then the results show. */
const paperSettings = (end_time: string, now: number) => ({
  mark_mode: MarkMode.teacher,
  mark_count: 1,
  mark_end_time: toIso(now + 7 * DAY_MS),
  push_paper: {
    repetition: YES,
    repetition_num: 1,
    answer_visible: String(Review.marked),
    how_standard_answer: String(YES),
    is_limit_time: NO,
    limit_time: 120,
    delayed: 2,
    answer_visible_time: end_time,
  },
  is_allow_after_submitted: false,
});

function settingsOf(node: Node, end_time: string, now: number) {
  const { id, type } = node;
  if (isQuestions(node)) return { activity_node_id: id, ...paperSettings(end_time, now) };
  if (type === NodeType.discussion) return { activity_node_id: id, discussion_channel_type: DiscussionChannel.shared };
  return { activity_node_ids: [id], is_allow_after_submitted: false };
}

/** The teaching classes that a live class is for; empty if it is for the whole course. */
export function targetClasses(class_ids: string[], all: Pick<TeachingClass, 'class_id'>[]) {
  const held = all.length ? class_ids.filter((id) => all.some(({ class_id }) => class_id === id)) : class_ids;
  return held.length === all.length ? [] : held;
}

/** A task that starts now, for the teaching classes of the live class or for the whole course. */
export function newQuickTask(node: Node, length: number, class_ids: string[], now: number) {
  const { group_id, type } = node;
  const end_time = endOf(node, length, now);
  const isForClasses = class_ids.length > 0;
  return {
    start_time: toIso(now),
    end_time,
    assign_to_type: isForClasses ? Distribution.groups : Distribution.everybody,
    assign_to_ids: isForClasses ? class_ids.join() : group_id,
    ...(isForClasses && type === NodeType.discussion && { is_class_task: true }),
    finish_type: Finish.alone,
    group_id,
    course_type: 2,
    notice: 2,
    task_type: isQuestions(node) ? TaskType.practice : getTaskTypeByType(type),
    ...settingsOf(node, end_time, now),
  };
}

/**
 * Extends a task that has ended, counted from now. Requests identify question sets by resource, and others by task id.
 */
export function extendTask(node: Node, length: number, now: number) {
  const { id: node_id, group_id, start_time, task_id, task_type } = node;
  const times = { start_time, end_time: endOf(node, length, now), group_id };
  return isQuestions(node)
    ? { isQuestions: true, data: { ...times, is_course_task: 1, node_task_type: { node_id, task_type } } }
    : { isQuestions: false, data: { ...times, task_id } };
}
