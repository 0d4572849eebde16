import type { families as onPhones } from './families';
import { family } from './family';

export const families: typeof onPhones = {
  activity: family(() => import('#/pages/activity')),
  classroom: family(() => import('#/pages/classroom')),
  course: family(() => import('#/pages/course')),
  document: family(() => import('#/pages/document')),
  group: family(() => import('#/pages/group')),
  groupResource: family(() => import('#/pages/groupResource')),
  manage: family(() => import('#/pages/manage')),
  media: family(() => import('#/pages/media')),
  member: family(() => import('#/pages/member')),
  message: family(() => import('#/pages/message')),
  mine: family(() => import('#/pages/mine')),
  review: family(() => import('#/pages/review')),
  scan: family(() => import('#/pages/scan')),
  supervision: family(() => import('#/pages/supervision')),
  task: family(() => import('#/pages/task')),
  tool: family(() => import('#/pages/tool')),
  visit: family(() => import('#/pages/visit')),
};
