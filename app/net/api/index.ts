export { AuthApi } from './auth';
export { HomeApi } from './home';
export { IMApi } from './im';
export { MessageApi } from './message';
export { MineApi } from './mine';
export { type LoginAnswer, QMApi } from './platform';
export { SystemApi } from './system';
