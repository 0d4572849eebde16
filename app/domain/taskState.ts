import { readDate } from './dates';
import type { Task } from './records';
import { MarkMode } from './tasks';
import { NodeType } from './tree';

type Timed = Partial<Pick<Task, 'start_time' | 'end_time' | 'mark_mode' | 'mark_end_time' | '_taskTypeText'>>;

const MARKING: Partial<Record<number, string>> = { [MarkMode.self]: '自评中', [MarkMode.peers]: '互评中' };
const WITHOUT_ANSWERS = ['自主观看', '讨论'];

/** The phase of a task. One without an end never ends. */
export function getTimeState(
  { start_time, end_time, mark_mode = 0, mark_end_time, _taskTypeText = '' }: Timed,
  now: number,
) {
  const isBefore = (time: string | undefined) => Boolean(time) && readDate(now).isBefore(time);
  if (isBefore(start_time)) return '未开始';
  if (!end_time || !readDate(now).isAfter(end_time)) {
    return WITHOUT_ANSWERS.includes(_taskTypeText) ? '进行中' : '答题中';
  }
  return (isBefore(mark_end_time) && MARKING[mark_mode]) || '已截止';
}

/** Whether a student can finish a task now: not yet (`early`), yes (`open`), only late, or no more (`closed`). */
export function finishChance(task: Timed & { is_allow_after_submitted?: boolean }, now: number) {
  const state = getTimeState(task, now);
  if (state === '未开始') return 'early';
  if (state !== '已截止') return 'open';
  return task.is_allow_after_submitted ? 'late' : 'closed';
}

const NOT_WATCHED = '视频尚未看完，继续观看吧！';
const unfinished: Partial<Record<number, Partial<Record<number, string>>>> = {
  [NodeType.video]: { 1: NOT_WATCHED, 3: NOT_WATCHED },
  [NodeType.discussion]: { 1: '尚未参与本讨论主题的发帖、回帖或点赞，去参与吧！' },
};
/** The message for the server's check of whether a task is finished. */
export function getAutocompleteTaskStatus(status: number, type = 0) {
  if (status === 0) return '完成任务';
  if (status === 2) return '无此任务';
  return unfinished[type]?.[status] ?? '未完成任务';
}
