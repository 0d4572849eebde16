export { AuthActions } from './auth';
export { HomeActions } from './home';
export { ImActions } from './im';
export { MessageActions } from './message';
export { SystemActions } from './system';
