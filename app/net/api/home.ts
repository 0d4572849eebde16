import { activityApi } from './course/activities';
import { appraisalApi } from './course/appraisals';
import { classApi } from './course/classes';
import { classroomApi } from './course/classroom';
import { courseApi } from './course/courses';
import { learningApi } from './course/learning';
import { memberApi } from './course/members';
import { resourceApi } from './course/resources';
import { subgroupApi } from './course/subgroups';
import { taskApi } from './course/tasks';
import { textApi } from './course/texts';
import { documentApi } from './documents';
import { mediaApi } from './media';

/** Courses and all that belongs to them. */
export const HomeApi = {
  ...courseApi,
  ...taskApi,
  ...textApi,
  ...classApi,
  ...learningApi,
  ...resourceApi,
  ...memberApi,
  ...subgroupApi,
  ...classroomApi,
  ...activityApi,
  ...appraisalApi,
  ...documentApi,
  ...mediaApi,
};
