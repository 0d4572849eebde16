import type { families as all } from './families';
import { family } from './family';

/** What people open first. It comes sooner than the rest, which stays one file. */
const first = family(() => import('#/pages/course/first'));
const pages = family(() => import('./pages'));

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
