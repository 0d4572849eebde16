/*
 * Gathers the action groups into the single `HomeActions` object, so that callers need one import.
 */
import { clipboardActions } from './clipboard';
import { classActions } from './course/classes';
import { classroomActions } from './course/classroom';
import { courseActions } from './course/courses';
import { learningActions } from './course/learning';
import { memberActions } from './course/members';
import { resourceActions } from './course/resources';
import { subgroupActions } from './course/subgroups';
import { taskActions } from './course/tasks';
import { documentActions } from './documents';
import { shellActions } from './shell';

/**
 * On a shared key the later spread would replace the earlier creator without an error, so keys
 * must stay unique across all groups.
 */
export const HomeActions = {
  ...shellActions,
  ...taskActions,
  ...resourceActions,
  ...classroomActions,
  ...courseActions,
  ...memberActions,
  ...learningActions,
  ...subgroupActions,
  ...clipboardActions,
  ...classActions,
  ...documentActions,
};
