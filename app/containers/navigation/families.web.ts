import type { families as onPhones } from './families';
import { family } from './family';

export const families: typeof onPhones = {
  course: family(() => import('#/pages/course')),
  media: family(() => import('#/pages/media')),
  task: family(() => import('#/pages/task')),
};
