import { type Change, changesBetween } from './diff';
import { isEqual } from './json';
import { type Content, lettersOf, merge } from './merging';

/**
 * The text after each save of the last seconds, oldest first; the last entry is the current one. They differ only by
 * what was written on this device.
 */
export type Versions = Content[];

/** Each separate change costs as much as this many letters: coincidentally equal letters are scattered. */
const PLACE_COST = 4;
/** The number of removed letters doesn't count, since any amount can be removed at once. */
const distance = (changes: Change[]) =>
  changes.reduce((sum, { from, to, start, end }) => {
    const places = (from < to ? 1 : 0) + (start < end ? 1 : 0);
    return sum + PLACE_COST * places + end - start;
  }, 0);

const isBetweenLines = (version: string[], place: number) =>
  [place - 1, place].some((at) => version[at]?.startsWith('\n'));

/**
 * Whether new words of a version were split by something else. At the end of a line that is allowed: text of others who
 * wrote at the same place lands there.
 */
const isSplit = (before: string[], version: string[], changes: Change[]) =>
  changesBetween(before, version).some((words) =>
    changes.some(
      ({ from, to, start, end }) =>
        start < end && from < words.end && words.start < to && !(from === to && isBetweenLines(version, from)),
    ),
  );

/**
 * Finds the version from which others made the text that the server has now: the one that differs least. `stood` is the
 * newest version that was on the server for a while; nobody can have written inside the words of a later one. Of
 * several equally different ones, as when a whole line was removed with its new words, it is the newest one that others
 * have surely `seen`.
 */
export function findBase(versions: Versions, found: Content, stood = versions.length - 1, seen = stood) {
  const same = versions.findLastIndex((version) => isEqual(version, found));
  if (same >= 0) return same;
  const [now = [], ...texts] = lettersOf([found, ...versions]);
  const standing = texts[Math.max(stood, 0)] ?? [];
  let [best, least] = [0, Number.POSITIVE_INFINITY];
  for (const [at, text] of [...texts.entries()].reverse()) {
    const changes = changesBetween(text, now);
    if (at > stood && isSplit(standing, text, changes)) continue;
    const difference = distance(changes);
    if (difference < least || (difference === least && best > seen)) [best, least] = [at, difference];
  }
  return best;
}

/** Whether the only change is one removed passage. */
export function isSingleDeletion(before: Content, now: Content) {
  if (isEqual(before, now)) return false;
  const [was = [], is = []] = lettersOf([before, now]);
  const [change, ...others] = changesBetween(was, is);
  return change !== undefined && change.start === change.end && !others.length;
}

/** Merges what others have made of one version into all versions, with what was written here on top. */
export function mergeRemote(versions: Versions, base: number, found: Content) {
  const before = versions[base] as Content;
  if (isEqual(before, found)) return versions;
  return versions.map((version) => merge(before, version, found, versions.slice(0, base + 1)));
}

/** Merges what was written here, which was based on a version that may no longer be the latest. */
export function mergeLocal(versions: Versions, before: Content, next: Content) {
  const latest = versions.at(-1) ?? before;
  // Where both have written, `merge` puts the text of its last argument first: what is being typed stays in one piece.
  return typeof before === 'string' ? merge(before, latest, next) : merge(before, next, latest, versions);
}
