import { diffArrays } from 'diff/lib/diff/array.js';

/** Entries `from` to `to` of the old list were replaced by entries `start` to `end` of the new one. */
export type Change = { from: number; to: number; start: number; end: number };

/** With more changes than this, a text counts as rewritten: a diff letter by letter would take long and say nothing. */
const MAX_CHANGES = 1000;

const isLineEnd = (entry: unknown) => typeof entry === 'string' && entry.startsWith('\n');

/**
 * Which of several equal entries was added or removed is ambiguous: in "aa" it may be either letter. Moves each change
 * to the last possible place, except that a whole line keeps the line break before it.
 */
function normalizeChanges<T>(changes: Change[], before: T[], now: T[], isSame: (one: T, other: T) => boolean) {
  let last: Change = { from: 0, to: 0, start: 0, end: 0 };
  return changes.map((change, index) => {
    const { from, to, start, end } = change;
    const next = changes[index + 1] ?? { from: before.length, start: now.length };
    if (from !== to && start !== end) last = change;
    else {
      const [list, first, after] = from === to ? [now, start, end] : [before, from, to];
      const entry = (place: number) => list[place] as T;
      let [move, most] = [0, Math.min(next.from - to, next.start - end)];
      while (move < most && isSame(entry(first + move), entry(after + move))) move++;
      most = move + Math.min(from - last.to, start - last.end);
      let back = 0;
      const isEqual = () => isSame(entry(first + move - back - 1), entry(after + move - back - 1));
      while (!isLineEnd(entry(first + move - back)) && back < most && isEqual()) back++;
      if (isLineEnd(entry(first + move - back))) move -= back;
      last = { from: from + move, to: to + move, start: start + move, end: end + move };
    }
    return last;
  });
}

/** The changes that turn `before` into `now`, in order. */
export function changesBetween<T>(before: T[], now: T[], same?: (one: T, other: T) => boolean): Change[] {
  return normalizeChanges(findChanges(before, now, same), before, now, same ?? Object.is);
}

/** Carries one mark per entry over to the changed list; new entries get `added`. */
function carryMarks(marks: boolean[], changes: Change[], added: boolean) {
  let from = 0;
  const kept = changes.flatMap((change) => {
    const rest = marks.slice(from, change.from);
    from = change.to;
    return [...rest, ...Array<boolean>(change.end - change.start).fill(added)];
  });
  return [...kept, ...marks.slice(from)];
}

/**
 * Marks the entries of `text` that were added between the first and the last of the `versions`. `text` is close to the
 * last one.
 */
export function markAdded(text: string[], versions: string[][]) {
  let [before = text] = versions;
  let marks = before.map(() => false);
  for (const now of [...versions.slice(1), text]) {
    marks = carryMarks(marks, changesBetween(before, now), now !== text);
    before = now;
  }
  return marks;
}

/** Turns one text into another: replaces its characters `from` to `to` by `words`. */
export type Patch = { from: number; to: number; words: string };

/** Length of the common beginning, found by bisection: comparing each character takes long. */
function commonLength(length: number, isSame: (from: number, to: number) => boolean) {
  let shared = 0;
  for (let size = 2 ** Math.ceil(Math.log2(length + 1)); size >= 1; size /= 2)
    if (shared + size <= length && isSame(shared, shared + size)) shared += size;
  return shared;
}

export function createPatch(now: string, before: string): Patch {
  const [length, nowLength] = [before.length, now.length];
  const most = Math.min(length, nowLength);
  let from = commonLength(most, (start, end) => before.slice(start, end) === now.slice(start, end));
  // Never splits a surrogate pair, since half an emoji would be lost when the patch is sent.
  if (/[\ud800-\udbff]/.test(now.charAt(from - 1))) from--;
  let after = commonLength(
    most - from,
    (start, end) => before.slice(length - end, length - start) === now.slice(nowLength - end, nowLength - start),
  );
  if (/[\udc00-\udfff]/.test(now.charAt(nowLength - after))) after--;
  return { from, to: length - after, words: now.slice(from, nowLength - after) };
}
export const applyPatch = (text: string, { from, to, words }: Patch) => text.slice(0, from) + words + text.slice(to);

function findChanges<T>(before: T[], now: T[], same?: (one: T, other: T) => boolean): Change[] {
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
  const options = { maxEditLength: MAX_CHANGES, comparator: same };
  const parts = diffArrays(before.slice(start, end), now.slice(start, nowEnd), options);
  if (!parts) return [whole];
  const changes: Change[] = [];
  let [at, to] = [start, start];
  for (const { added, removed, count } of parts) {
    const last = changes[changes.length - 1];
    const change = last?.to === at && last.end === to ? last : { from: at, to: at, start: to, end: to };
    if (!added) at += count;
    if (!removed) to += count;
    if (!added && !removed) continue;
    if (change !== last) changes.push(change);
    Object.assign(change, { to: at, end: to });
  }
  return changes;
}
