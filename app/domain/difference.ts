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

/** Marks in each version what has come since the first one. */
export function newIn(versions: string[][]) {
  let marks: boolean[] = [];
  return versions.map((version, index) => {
    marks = index
      ? marksAfter(marks, changesBetween(versions[index - 1] ?? [], version), true)
      : version.map(() => false);
    return marks;
  });
}

/** Marks the same in another version that the last one was made from, or that was made from it. */
export function sameIn(other: string[], versions: string[][]) {
  const marks = newIn(versions).at(-1) ?? [];
  return marksAfter(marks, changesAround(versions.at(-1) ?? [], other, marks), false);
}

/** So many letters in a row don't happen to be the same. */
export const PIECE = 5;

/** Several people may begin with the same words, but not many. */
const MOST_ALIKE = 8;

/** The longest row of marked entries that stands somewhere in the other list, too. */
function longestPiece(before: string[], now: string[], marks: boolean[]) {
  const rowAt = (list: string[], place: number) => list.slice(place, place + PIECE).join('\0');
  const places = new Map<string, number[]>();
  for (const start of now.keys()) {
    const alike = places.get(rowAt(now, start));
    if (!alike) places.set(rowAt(now, start), [start]);
    else if (alike.length < MOST_ALIKE) alike.push(start);
  }
  let [longest, most] = [{ from: 0, to: 0, start: 0, end: 0 }, PIECE - 1];
  for (let from = 0; from + most < before.length; from++) {
    for (const start of (marks[from] && places.get(rowAt(before, from))) || []) {
      let length = 0;
      while (marks[from + length] && before[from + length] === now[start + length]) length++;
      if (length <= most) continue;
      [longest, most] = [{ from, to: from + length, start, end: start + length }, length];
    }
    from = Math.max(from, longest.to - 1);
  }
  return longest;
}

/** What has become of a text whose marked letters belong together: they may have changed places with others. */
export function changesAround(before: string[], now: string[], marks: boolean[]): Change[] {
  const changes = changesBetween(before, now);
  const isWhole = changes.every(
    ({ from, to }) => !marks.slice(from, to).includes(true) && !(marks[from - 1] && marks[to]),
  );
  if (isWhole) return changes;
  const { from, to, start, end } = longestPiece(before, now, marks);
  const behind = changesBetween(before.slice(to), now.slice(end));
  return [
    ...changesBetween(before.slice(0, from), now.slice(0, start)),
    ...behind.map((change) => ({
      from: change.from + to,
      to: change.to + to,
      start: change.start + end,
      end: change.end + end,
    })),
  ];
}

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
