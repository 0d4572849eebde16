import { readDate } from './dates';
import type { Course } from './records';

const MEGABYTES = 1024;
const GIGABYTE = 1024 ** 3;

/** A size in megabytes, in whole gigabytes from the first one on. */
export const transFileSizeGByM = (megabytes: number) =>
  megabytes >= MEGABYTES ? `${Math.floor(megabytes / MEGABYTES)}G` : `${megabytes}M`;

/** Cuts off further decimals, but not a number that only lacks what was lost in counting. */
const cutOff = (value: number, decimals: number) => Math.floor(value * 10 ** decimals + 1e-6) / 10 ** decimals;

/** How much of a store is in use: both in gigabytes, the share in percent. The capacity comes in megabytes. */
export function storeUse(bytes = 0, capacity = 0) {
  const total = cutOff(capacity / MEGABYTES, 2);
  const used = Math.round((bytes / GIGABYTE) * 100) / 100;
  return { used, total, usedPercent: total ? cutOff((used * 100) / total, 2) : 0 };
}

type Period = Pick<Course, 'start_time' | 'end_time'>;
/** How many of the courses are going on. */
export const countStarted = (courses: Period[], now = Date.now()) =>
  courses.filter(
    ({ start_time, end_time }) =>
      start_time && end_time && readDate(start_time).isBefore(now) && readDate(end_time).isAfter(now),
  ).length;

/** The kinds of which there are any, each with its share in percent. */
export function resourceShares(kinds: { resource_type: string; count: number }[]) {
  const total = kinds.reduce((sum, { count }) => sum + count, 0);
  const shares = kinds
    .filter(({ count }) => count > 0)
    .map((kind) => ({ ...kind, share: cutOff((kind.count * 100) / total, 1) }));
  return { total, shares };
}
