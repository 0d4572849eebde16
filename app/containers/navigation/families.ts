import * as pages from './pages';

/** A phone has the pages of all families; `families.web.ts` loads them in browsers. */
export const families = {
  ...pages,
  courses: () => require('#/pages/course/first') as typeof import('#/pages/course/first'),
};
