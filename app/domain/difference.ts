import { diffArrays } from 'diff/lib/diff/array.js';

/** Entries `from` to `to` of a list have given way to `start` to `end` of a later one. */
export type Change = { from: number; to: number; start: number; end: number };

/** What differs more than this has been written anew: comparing it letter by letter takes long, and tells nothing. */
const MOST_CHANGES = 1000;

/** What has become of a list, in its order, with nothing unchanged inside of a change. */
export function changesBetween<T>(before: T[], now: T[], same?: (one: T, other: T) => boolean): Change[] {
  const isSame = same ?? Object.is;
  let start = 0;
  let [end, nowEnd] = [before.length, now.length];
  while (start < end && start < nowEnd && isSame(before[start] as T, now[start] as T)) start++;
  while (end > start && nowEnd > start && isSame(before[end - 1] as T, now[nowEnd - 1] as T)) {
    end--;
    nowEnd--;
  }
  if (start === end && start === nowEnd) return [];
  const whole = { from: start, to: end, start, end: nowEnd };
  if (start === end || start === nowEnd) return [whole];
  const options = { maxEditLength: MOST_CHANGES, comparator: same };
  const parts = diffArrays(before.slice(start, end), now.slice(start, nowEnd), options);
  if (!parts) return [whole];
  const changes: Change[] = [];
  let [at, to] = [start, start];
  for (const { added, removed, count } of parts) {
    const last = changes.at(-1);
    const change = last?.to === at && last.end === to ? last : { from: at, to: at, start: to, end: to };
    if (!added) at += count;
    if (!removed) to += count;
    if (!added && !removed) continue;
    if (change !== last) changes.push(change);
    Object.assign(change, { to: at, end: to });
  }
  return changes;
}
