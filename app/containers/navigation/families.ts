import * as pages from './pages';

/** Phones have all pages in one bundle; `families.web.ts` loads them in browsers. */
export const families = {
  ...pages,
  courses: () => require('#/pages/course/first') as typeof import('#/pages/course/first'),
};
