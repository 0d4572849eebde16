/*
 * Pins how durations and dates are written and how times are read, with local time as the default.
 */
import {
  getDateYearWithMonth,
  getWeekByDate,
  justNowTimePassWeek,
  readDate,
  timeBeforeByMinute,
  timeRangeByTargetTime,
  transRushTime,
  transSecondToHms,
  transSecondToMillMs,
  transTimeHm,
} from './dates';

const NOON = '2026-03-01 12:00:00';
/**
 * Includes milliseconds, so that the very end of a day can be told from its last full second.
 */
const written = (date: ReturnType<typeof readDate>) => date.format('YYYY-MM-DD HH:mm:ss.SSS');

// Units and overflow differ: `transRushTime` lets minutes pass 59, `transSecondToHms` drops whole
// days (90061 seconds are 25:01:01, shown as 01:01:01), and `transTimeHm` counts on to 25 hours.
// From 1440 minutes on, the target time moves to the end of its day.
test.each([
  [transRushTime(65), '01:05'],
  [transRushTime(6000), '100:00'],
  [transSecondToHms(3661.9), '01:01:01'],
  [transSecondToHms(90_061), '01:01:01'],
  [transSecondToHms(Number.NaN), '00:00:00'],
  [transSecondToMillMs(1250), '00:01.2'],
  [transTimeHm(59), '0分钟'],
  [transTimeHm(60), '1分钟'],
  [transTimeHm(3600), '1小时0分钟'],
  [transTimeHm(1500, 'minutes'), '25小时0分钟'],
  [transTimeHm(0.5, 'minutes'), '0分钟'],
  [getWeekByDate(NOON), '周天'],
  [getWeekByDate('2026-03-02'), '周一'],
  [getDateYearWithMonth('2026-01-31'), '2026年冬'],
  [getDateYearWithMonth('2026-12-01'), '2026年冬'],
  [getDateYearWithMonth(NOON), '2026年春'],
  [written(timeRangeByTargetTime(1439, NOON)), '2026-03-02 11:59:00.000'],
  [written(timeRangeByTargetTime(1440, NOON)), '2026-03-02 23:59:59.999'],
  [written(timeBeforeByMinute(0, NOON)), '2026-03-01 00:00:00.000'],
])('formats %s', (shown, expected) => {
  expect(shown).toBe(expected);
});

test('a time without a zone is local, one with a zone is not', () => {
  expect(readDate(NOON).toDate()).toEqual(new Date(2026, 2, 1, 12));
  expect(readDate('2026-03-01T12:00:00Z').valueOf()).toBe(Date.UTC(2026, 2, 1, 12));
});

test('a week has passed after seven days, and for an invalid date', () => {
  // Exactly seven days after `NOON`, so a start one millisecond later has not had its full week.
  const now = jest.spyOn(Date, 'now').mockReturnValue(readDate('2026-03-08 12:00:00').valueOf());
  expect(justNowTimePassWeek(NOON)).toBe(true);
  expect(justNowTimePassWeek('2026-03-01 12:00:00.001')).toBe(false);
  expect(justNowTimePassWeek('yesterday')).toBe(true);
  // Otherwise `Date.now` would stay frozen for tests that run afterwards.
  now.mockRestore();
});
