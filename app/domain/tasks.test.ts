/*
 * Checks the defaults of a new task and the texts for its recipients and its state.
 */
import {
  getFinishStateForStudent,
  getInitTimeByTaskType,
  getReviewTypeByTaskType,
  getTaskTypeByType,
  getTypeByAssignToType,
} from './tasks';

// Five minutes after 23:58 is 00:03 on the next day, exact to the minute. The ends after one and
// seven days move to the last millisecond of their day.
test.each([
  ['practice', 3, '2026-03-01 23:58', '2026-03-02 00:03:00.000'],
  ['a test', 4, '2026-03-01 10:00', '2026-03-02 23:59:59.999'],
  ['homework', 2, '2026-03-01 10:00', '2026-03-08 23:59:59.999'],
])('default end of %s', (_, type, start, end) => {
  expect(getInitTimeByTaskType(type, start).format('YYYY-MM-DD HH:mm:ss.SSS')).toBe(end);
});

test('the type of a new task depends on its resource, and its results on the type', () => {
  expect([8, 7, 9, undefined].map(getTaskTypeByType)).toEqual([6, 2, 1, 1]);
  expect([1, 2, 3, 4, 5, 6].map(getReviewTypeByTaskType)).toEqual([4, 4, 3, 4, 1, 4]);
});

test('texts for the recipients of a task, and for who has finished it', () => {
  expect([getTypeByAssignToType(2, 1), getTypeByAssignToType(2, 2), getTypeByAssignToType(4, 1)]).toEqual([
    '小组独立',
    '小组合作',
    '',
  ]);
  // A `finish` of 1 doesn't count as finished, so that the list decides. It is compared by whole
  // ids: 3 isn't found in 34.
  const byOthers = { finish: 1, operator_id: '12,34' };
  expect(['34', '3'].map((id) => getFinishStateForStudent(byOthers, id))).toEqual(['已完成', '未完成']);
});
