/*
 * Keeps app-wide records: the version check, the system notice and the `authStore`. Setting one
 * replaces it whole, and a missing payload empties it, which is how a notice can be taken away.
 */
import { SystemActions } from '#/actions';
import type { AuthStore, SystemNotice, VersionInfo } from '#/domain/records';
import { replace, slice } from './slice';

export type MineState = {
  /** a newer version of the app; empty when there is none */
  checkVersionInfo: Partial<VersionInfo>;
  systemNotice: Partial<SystemNotice>;
  authStore: AuthStore;
};
const initial: MineState = { checkVersionInfo: {}, systemNotice: {}, authStore: {} };

export const mine = slice(initial, (on) => {
  on(SystemActions.setCheckVersionInfo, replace('checkVersionInfo'));
  on(SystemActions.setSystemNotice, replace('systemNotice'));
  on(SystemActions.setAuthStore, replace('authStore'));
  on(SystemActions.initSystemState, () => initial);
});
