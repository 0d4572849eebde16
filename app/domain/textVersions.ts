import { type Change, changesBetween } from './difference';
import { isEqual } from './json';
import { type Content, lettersOf, merge } from './merging';

/**
 * A text after each save of the last seconds, oldest first, and last of all as it should be now. The versions differ only
 * by what was written here: everybody answers for their own words alone.
 */
export type Versions = Content[];

/** Each change in another place tells more than a letter: words that happen to be the same lie scattered. */
const PLACE = 4;
/** Who takes words out does so at once, however many they are. */
const distance = (changes: Change[]) =>
  changes.reduce((sum, { from, to, start, end }) => {
    const places = (from < to ? 1 : 0) + (start < end ? 1 : 0);
    return sum + PLACE * places + end - start;
  }, 0);

const isBetweenLines = (version: string[], place: number) =>
  [place - 1, place].some((at) => version[at]?.startsWith('\n'));

/**
 * Whether something else stands now inside of what is new in a version. At the end of a line it may: there the words land of
 * whoever wrote behind the same ones.
 */
const isBroken = (before: string[], version: string[], changes: Change[]) =>
  changesBetween(before, version).some((words) =>
    changes.some(
      ({ from, to, start, end }) =>
        start < end && from < words.end && words.start < to && !(from === to && isBetweenLines(version, from)),
    ),
  );

/**
 * Which version had whoever wrote what the school has now: the one that differs least from it. `stood` is the newest one that
 * the school has had for a moment: nobody can have written inside the words of a later one. Where several differ alike, as
 * when a whole line has gone with its new words, it is the newest one that others have surely `seen`.
 */
export function baseOf(versions: Versions, found: Content, stood = versions.length - 1, seen = stood) {
  const same = versions.findLastIndex((version) => isEqual(version, found));
  if (same >= 0) return same;
  const [now = [], ...texts] = lettersOf([found, ...versions]);
  const standing = texts[Math.max(stood, 0)] ?? [];
  let [best, least] = [0, Number.POSITIVE_INFINITY];
  for (const [at, text] of [...texts.entries()].reverse()) {
    const changes = changesBetween(text, now);
    if (at > stood && isBroken(standing, text, changes)) continue;
    const difference = distance(changes);
    if (difference < least || (difference === least && best > seen)) [best, least] = [at, difference];
  }
  return best;
}

/** Whether all that somebody has done is to take out some words that stood together. */
export function isCut(before: Content, now: Content) {
  if (isEqual(before, now)) return false;
  const [was = [], is = []] = lettersOf([before, now]);
  const [change, ...others] = changesBetween(was, is);
  return change !== undefined && change.start === change.end && !others.length;
}

/** Takes in what others have made of one version: it stands in all of them then, and what was written here on top of it. */
export function takeIn(versions: Versions, base: number, found: Content) {
  const before = versions[base] as Content;
  if (isEqual(before, found)) return versions;
  return versions.map((version) => merge(before, version, found, versions.slice(0, base + 1)));
}

/** Takes in what was written here on a version that was the last one a moment ago. */
export const writeIn = (versions: Versions, before: Content, next: Content) =>
  merge(before, next, versions.at(-1) ?? before, versions);
