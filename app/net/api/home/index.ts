import { activityApi } from './activities';
import { classApi } from './classes';
import { classroomApi } from './classroom';
import { courseApi } from './courses';
import { documentApi } from './documents';
import { evaluationApi } from './evaluation';
import { learningApi } from './learning';
import { mediaApi } from './media';
import { memberApi } from './members';
import { resourceApi } from './resources';
import { subgroupApi } from './subgroups';
import { taskApi } from './tasks';

/** Courses and all that belongs to them. */
export const HomeApi = {
  ...courseApi,
  ...taskApi,
  ...classApi,
  ...learningApi,
  ...resourceApi,
  ...memberApi,
  ...subgroupApi,
  ...classroomApi,
  ...activityApi,
  ...evaluationApi,
  ...documentApi,
  ...mediaApi,
};
