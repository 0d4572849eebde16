/*
 * Merges the action groups of this folder into one `HomeActions` object.
 */
import { classActions } from './classes';
import { classroomActions } from './classroom';
import { clipboardActions } from './clipboard';
import { courseActions } from './courses';
import { documentActions } from './documents';
import { memberActions } from './members';
import { pageActions } from './page';
import { resourceActions } from './resources';
import { subgroupActions } from './subgroups';
import { taskActions } from './tasks';

/**
 * Order matters only if two groups share a key: the last one spread would win, and the earlier
 * action could no longer be reached from here.
 */
export const HomeActions = {
  ...pageActions,
  ...taskActions,
  ...resourceActions,
  ...classroomActions,
  ...courseActions,
  ...memberActions,
  ...subgroupActions,
  ...clipboardActions,
  ...classActions,
  ...documentActions,
};
