import { changesBetween } from './difference';
import { isSame } from './json';
import { type Content, merge } from './merging';

/**
 * A text after each save of the last seconds, oldest first, and last of all as it should be now. The versions differ only
 * by what was written here: everybody answers for their own words alone.
 */
export type Versions = Content[];

/** A missing letter tells more than an added one: others write much, and rarely take out what is new. */
const MISSING = 2;

const lettersOf = (content: Content) => (typeof content === 'string' ? content : JSON.stringify(content)).split('');
function distance(version: Content, found: Content) {
  const changes = changesBetween(lettersOf(version), lettersOf(found));
  return changes.reduce((sum, { from, to, start, end }) => sum + MISSING * (to - from) + end - start, 0);
}

/** Which version had whoever wrote what the school has now: the one that differs least from it, and the newest of these. */
export function baseOf(versions: Versions, found: Content) {
  const distances = versions.map((version) => (isSame(version, found) ? 0 : distance(version, found)));
  return distances.lastIndexOf(Math.min(...distances));
}

/** Takes in what others have made of one version: it stands in all of them then, and what was written here on top of it. */
export function takeIn(versions: Versions, base: Content, found: Content) {
  return isSame(base, found) ? versions : versions.map((version) => merge(base, version, found, versions[0]));
}
