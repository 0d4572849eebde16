/*
 * Checks both conversions between a time as text and its seconds, with hours of up to three
 * digits.
 */
import { convertSecondsToTime, convertTimeToSeconds } from './timing';

test.each([
  ['0:05:0', 300, '00:05:00'],
  ['11:59:59', 43_199, '11:59:59'],
  ['100:00:00', 360_000, '100:00:00'],
])('%s is %s seconds', (text, seconds, shown) => {
  expect(convertTimeToSeconds(text)).toBe(seconds);
  expect(Object.values(convertSecondsToTime(seconds)).join(':')).toBe(shown);
});
