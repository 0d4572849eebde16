export { AuthApi } from './auth';
// What the start needs of the two large tables, which it need not read whole.
export { courseApi } from './course/courses';
export { HomeApi } from './home';
export { IMApi } from './im';
export { MessageApi } from './message';
export { MineApi } from './mine';
export { type LoginAnswer, QMApi } from './platform';
export { siteApi } from './platform/courses';
export { SystemApi } from './system';
