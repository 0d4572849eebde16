import * as pages from './pages';

/** A phone has the pages of all families; `families.web.ts` loads them in browsers. */
export const families = pages;
