/*
 * Checks the figures and the summary text made from check-in counts and records, and how start
 * times are read.
 */
import { CheckInRecord, checkInStats, checkInSummary, countByStatus, toOneDecimal } from './attendance';

const counts = (...all: number[]) => all.map((register_count, index) => ({ user_id: `${index}`, register_count }));
// The second average is 4 / 3, cut to 1.3. Without the early return for no counts, the maximum of
// the empty list would be -Infinity.
test.each([
  [
    [5, 3, 1],
    [3, 5, 1],
  ],
  [
    [1, 1, 2],
    [1.3, 2, 1],
  ],
  [[], [0, 0, 0]],
])('average, maximum and minimum of %j', (all, figures) => {
  const { avg, max, min } = checkInStats(counts(...all));
  expect([avg, max, min].map(toOneDecimal)).toEqual(figures);
});

// 3.56 becomes 35.6, then 35, then 3.5. The last sum is first rounded to 12 digits, which gives
// 13; otherwise it would be cut to 1.2.
test.each([
  [3.56, 3.5],
  [4, 4],
  // Slightly less than 1.3 in floating point.
  [0.1 + 0.7 + 0.5, 1.3],
])('%s is cut to one decimal place', (value, shown) => {
  expect(toOneDecimal(value)).toBe(shown);
});

const records = (...states: number[]) => states.map((status, index) => ({ register_id: `${index}`, status }));
// Codes 8 and 9 share a label but are counted by code, so the label appears twice.
test.each([
  [[], '你参与的班级共发起 0 次签到', []],
  [[1, 2, 1, 2, 1], '你参与的班级共发起 5 次签到，你签到 3 次，旷课 2 次', [1, 2]],
  [[3, 1, 1], '你参与的班级共发起 3 次签到，你签到 2 次，迟到 1 次', [1, 3]],
  [[9, 8], '你参与的班级共发起 2 次签到，你其他 1 次，其他 1 次', [8, 9]],
])('summary of %j', (states, summary, codes) => {
  expect(checkInSummary(records(...states))).toBe(summary);
  expect(countByStatus(records(...states)).map(({ status }) => status)).toEqual(codes);
});

test('a start in milliseconds is read, also as a string', () => {
  // Months count from 0, so 2 is March.
  const start = new Date(2026, 2, 10, 8).valueOf();
  for (const start_time of [start, `${start}`]) {
    expect(CheckInRecord({ register_id: 1, status: '1', start_time })?.start_time).toBe('2026-03-10 08:00:00');
  }
});
