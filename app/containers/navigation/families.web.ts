import { family } from './family';
import type * as Pages from './pages';

/** All in one file: whatever two files shared would come with every start instead. */
const pages = family(() => import('./pages'));

export const families: typeof Pages = {
  activity: () => pages().activity(),
  classroom: () => pages().classroom(),
  course: () => pages().course(),
  document: () => pages().document(),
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
