import { measureClockSkew, schoolNow } from './clock';

const HOUR = 3_600_000;
const now = Date.parse('2026-03-02T10:00:00Z');
beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

test("the school's time follows its responses, but not those from a cache", () => {
  /** The time by the school after a response that was written so long ago, by the device's clock. */
  const after = (age: number) => {
    measureClockSkew(new Date(Date.now() - age).toUTCString(), Date.now());
    return Math.round((schoolNow() - now) / HOUR);
  };
  // The device's clock is five hours ahead.
  expect(after(5 * HOUR)).toBe(-5);
  expect([after(29 * HOUR), after(29 * HOUR), after(5 * HOUR)]).toEqual([-5, -5, -5]);
  // Its user sets it right, and then an hour back.
  jest.setSystemTime(now - 5 * HOUR);
  expect(after(0)).toBe(-5);
  jest.setSystemTime(now - 6 * HOUR);
  expect(after(-HOUR)).toBe(-5);
  // It goes forward by itself.
  jest.setSystemTime(now - 5 * HOUR);
  for (let responses = 0; responses < 4; responses++) after(0);
  expect(after(0)).toBe(-5);
});
