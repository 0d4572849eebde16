/*
 * Checks the phase of a task at a fixed time, what it means for a student, and the messages about
 * a finished or unfinished task.
 */
import { finishChance, getAutocompleteTaskStatus, getTimeState } from './taskState';

/**
 * Local time, as it has no zone. The other two are about a day away, so that the time zone of the
 * machine can't change a phase.
 */
const now = new Date('2026-03-10T10:00:00').getTime();
const before = '2026-03-09 10:00:00';
const after = '2026-03-11T10:00:00.000Z';

test.each([
  [{ start_time: after, end_time: after }, '未开始', 'early'],
  [{ start_time: before, end_time: after }, '答题中', 'open'],
  [{ start_time: before, end_time: after, _taskTypeText: '自主观看' }, '进行中', 'open'],
  [{ start_time: before }, '答题中', 'open'],
  [{ start_time: before, end_time: before, mark_mode: 3, mark_end_time: after }, '自评中', 'open'],
  [{ start_time: before, end_time: before, mark_mode: 4, mark_end_time: after }, '互评中', 'open'],
  [{ start_time: before, end_time: before, mark_mode: 1, mark_end_time: after }, '已截止', 'closed'],
  [{ start_time: before, end_time: before, mark_mode: 4, mark_end_time: before }, '已截止', 'closed'],
  [{ start_time: before, end_time: before, is_allow_after_submitted: true }, '已截止', 'late'],
])('a task with %j is %s', (task, state, chance) => {
  expect([getTimeState(task, now), finishChance(task, now)]).toEqual([state, chance]);
});

// Statuses 0 and 2 have one text for all types. Status 3 has its own text for type 9, but type 8
// falls back to the general one.
test.each([
  [0, 9, '完成任务'],
  [1, 9, '视频尚未看完，继续观看吧！'],
  [1, 8, '尚未参与本讨论主题的发帖、回帖或点赞，去参与吧！'],
  [1, 10, '未完成任务'],
  [2, 9, '无此任务'],
  [3, 9, '视频尚未看完，继续观看吧！'],
  [3, 8, '未完成任务'],
  [7, 9, '未完成任务'],
])('check %d of a resource of type %d: %s', (status, type, text) => {
  expect(getAutocompleteTaskStatus(status, type)).toBe(text);
});
