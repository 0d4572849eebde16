import { readDate } from './dates';
import type { Course } from './records';

const MB_PER_GB = 1024;
const BYTES_PER_GB = 1024 ** 3;

/** A size in megabytes, in whole gigabytes from the first one on. */
export const transFileSizeGByM = (megabytes: number) =>
  megabytes >= MB_PER_GB ? `${Math.floor(megabytes / MB_PER_GB)}G` : `${megabytes}M`;

/** Rounds down to some decimals. The epsilon keeps floating-point errors from costing a digit. */
const roundDown = (value: number, decimals: number) => Math.floor(value * 10 ** decimals + 1e-6) / 10 ** decimals;

/** Used and total storage in gigabytes, and the used percentage. The capacity is passed in megabytes. */
export function storageUsage(bytes = 0, capacity = 0) {
  const total = roundDown(capacity / MB_PER_GB, 2);
  const used = Math.round((bytes / BYTES_PER_GB) * 100) / 100;
  return { used, total, usedPercent: total ? roundDown((used * 100) / total, 2) : 0 };
}

type Period = Pick<Course, 'start_time' | 'end_time'>;
export const countRunning = (courses: Period[], now: number) =>
  courses.filter(
    ({ start_time, end_time }) =>
      start_time && end_time && readDate(start_time).isBefore(now) && readDate(end_time).isAfter(now),
  ).length;

/** The kinds that have resources, each with its percentage. */
export function resourceShares(kinds: { resource_type: string; count: number }[]) {
  const total = kinds.reduce((sum, { count }) => sum + count, 0);
  const shares = kinds
    .filter(({ count }) => count > 0)
    .map((kind) => ({ ...kind, share: roundDown((kind.count * 100) / total, 1) }));
  return { total, shares };
}
