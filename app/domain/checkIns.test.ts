/*
 * Checks which ways of checking in are refused and with what reason, and how check-ins are grouped
 * and sorted by day.
 */
import { checkInDays, checkInProblem, checkInsOn } from './checkIns';

const open = (sign_in_type: number, is_allow_code = 1) => ({ sign_in_type, is_allow_code });

// The reasons are in the order scan, code, tap. In the last case typed codes are allowed, but the
// one-tap type is tested first and rules them out.
test.each([
  ['nothing is open', undefined, ['未开启签到活动', '未开启签到活动', '未开启签到活动']],
  ['it is by scan', open(1), [undefined, '当前签到未设置允许数字码签到', '当前签到未设置允许一键签到']],
  ['it is by scan or code', open(1, 2), [undefined, undefined, '当前签到未设置允许一键签到']],
  ['it is by one tap', open(2, 2), ['当前签到只允许一键签到', '当前签到只允许一键签到', undefined]],
])('how students may check in while %s', (_, checkIn, reasons) => {
  expect((['scan', 'code', 'tap'] as const).map((way) => checkInProblem(way, checkIn))).toEqual(reasons);
});

test('check-ins by day: the latest day first, in each the earliest first', () => {
  // The ids are the positions in this unsorted list, so they show the order afterwards.
  const checkIns = ['2026-03-02 10:00:00', '2026-03-03 09:00:00', '2026-03-02 08:00:00'].map((created_at, index) => ({
    id: String(index),
    created_at,
  }));
  expect(checkInDays(checkIns)).toEqual(['2026/03/03', '2026/03/02']);
  expect(checkInsOn('2026/03/02', checkIns).map(({ id }) => id)).toEqual(['2', '0']);
});
