export { AuthApi } from './auth';
// For the start, which then doesn't load the two large tables.
export { courseApi } from './course/courses';
export { HomeApi } from './home';
export { IMApi } from './im';
export { MessageApi } from './message';
export { MineApi } from './mine';
export { type LoginAnswer, QMApi } from './platform';
export { siteApi } from './platform/courses';
export { SystemApi } from './system';
