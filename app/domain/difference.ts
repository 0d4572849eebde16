import { diffArrays } from 'diff/lib/diff/array.js';

/** Entries `from` to `to` of a list have given way to `start` to `end` of a later one. */
export type Change = { from: number; to: number; start: number; end: number };

/** What differs more than this has been written anew: comparing it letter by letter takes long, and tells nothing. */
const MOST_CHANGES = 1000;

const isLineEnd = (entry: unknown) => typeof entry === 'string' && entry.startsWith('\n');

/**
 * What came or went could often be any of several equal pieces: of "aa" either letter. It is always the last one, but a
 * whole line comes and goes with the line break before it.
 */
function settle<T>(changes: Change[], before: T[], now: T[], isSame: (one: T, other: T) => boolean) {
  let last: Change = { from: 0, to: 0, start: 0, end: 0 };
  return changes.map((change, index) => {
    const { from, to, start, end } = change;
    const next = changes[index + 1] ?? { from: before.length, start: now.length };
    if (from !== to && start !== end) last = change;
    else {
      const [list, first, behind] = from === to ? [now, start, end] : [before, from, to];
      const entry = (place: number) => list[place] as T;
      let [move, most] = [0, Math.min(next.from - to, next.start - end)];
      while (move < most && isSame(entry(first + move), entry(behind + move))) move++;
      most = move + Math.min(from - last.to, start - last.end);
      let back = 0;
      const isEqual = () => isSame(entry(first + move - back - 1), entry(behind + move - back - 1));
      while (!isLineEnd(entry(first + move - back)) && back < most && isEqual()) back++;
      if (isLineEnd(entry(first + move - back))) move -= back;
      last = { from: from + move, to: to + move, start: start + move, end: end + move };
    }
    return last;
  });
}

/** What has become of a list, in its order, with nothing unchanged inside of a change. */
export function changesBetween<T>(before: T[], now: T[], same?: (one: T, other: T) => boolean): Change[] {
  return settle(findChanges(before, now, same), before, now, same ?? Object.is);
}

/** Marks of the entries before, on those that they have become; what is new gets `added`. */
function marksAfter(marks: boolean[], changes: Change[], added: boolean) {
  let from = 0;
  const kept = changes.flatMap((change) => {
    const rest = marks.slice(from, change.from);
    from = change.to;
    return [...rest, ...Array<boolean>(change.end - change.start).fill(added)];
  });
  return [...kept, ...marks.slice(from)];
}

/** Marks what the later versions have added to the first one, where it stands in another text that is close to the last. */
export function sameIn(text: string[], versions: string[][]) {
  let [before = text] = versions;
  let marks = before.map(() => false);
  for (const now of [...versions.slice(1), text]) {
    marks = marksAfter(marks, changesBetween(before, now), now !== text);
    before = now;
  }
  return marks;
}

/** What makes another text of one: `words` in the place of its letters `from` to `to`. */
export type Patch = { from: number; to: number; words: string };

/** How many letters two texts have in common, by pieces: comparing each letter takes long. */
function sharedLetters(length: number, isSame: (from: number, to: number) => boolean) {
  let shared = 0;
  for (let size = 2 ** Math.ceil(Math.log2(length + 1)); size >= 1; size /= 2)
    if (shared + size <= length && isSame(shared, shared + size)) shared += size;
  return shared;
}

export function patchTo(now: string, before: string): Patch {
  const [length, nowLength] = [before.length, now.length];
  const most = Math.min(length, nowLength);
  let from = sharedLetters(most, (start, end) => before.slice(start, end) === now.slice(start, end));
  // Half an emoji would be lost on its way.
  if (/[\ud800-\udbff]/.test(now.charAt(from - 1))) from--;
  let behind = sharedLetters(
    most - from,
    (start, end) => before.slice(length - end, length - start) === now.slice(nowLength - end, nowLength - start),
  );
  if (/[\udc00-\udfff]/.test(now.charAt(nowLength - behind))) behind--;
  return { from, to: length - behind, words: now.slice(from, nowLength - behind) };
}
export const patched = (text: string, { from, to, words }: Patch) => text.slice(0, from) + words + text.slice(to);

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
