/*
 * Gives browsers the accessors of `families.ts`, backed by two bundles that are fetched on demand.
 * `courses` must stay registered first, because `loadFirstFamily` loads only the first entry of
 * the list in `family.ts`. The other accessors go through the shared bundle and suspend until it
 * has arrived.
 */
import type { families as all } from './families';
import { lazyFamily } from './family';

/** The most used pages load before the others, which share one bundle. */
const first = lazyFamily(() => import('#/pages/course/first'));
const pages = lazyFamily(() => import('./pages'));

/**
 * The type makes the compiler demand the same families as on phones.
 */
export const families: typeof all = {
  activity: () => pages().activity(),
  auth: () => pages().auth(),
  classroom: () => pages().classroom(),
  courses: first,
  course: () => pages().course(),
  document: () => pages().document(),
  home: () => pages().home(),
  subgroup: () => pages().subgroup(),
  manage: () => pages().manage(),
  media: () => pages().media(),
  member: () => pages().member(),
  message: () => pages().message(),
  mine: () => pages().mine(),
  review: () => pages().review(),
  scan: () => pages().scan(),
  supervision: () => pages().supervision(),
  task: () => pages().task(),
  tool: () => pages().tool(),
  visit: () => pages().visit(),
};
