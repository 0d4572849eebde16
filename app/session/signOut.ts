import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { restartApp } from '#/platform/app';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { getRouter, replace } from './navigation';
import { put, session } from './session';
import { clearStorage } from './signIn';

export function initStoreState() {
  put(AuthActions.initAuthState());
  put(ImActions.initIMState());
  put(HomeActions.initHomeState());
  put(SystemActions.initSystemState());
  put(MessageActions.initMsgState());
}

/** Ends the sign-in in memory: nothing is sent or received for the user any more. */
function leave() {
  Object.assign(session, { isLogin: false, access_group_token: null, group_touch_time: null });
  put(ImActions.stopListener());
  initStoreState();
}

/** The one way a sign-in ends. The restart drops whatever the user's screens still hold. */
export function loginOut() {
  if (getRouter().name === 'signIn') return;
  leave();
  // Also when the device fails to forget: what is left of the app is of no use to anybody.
  void Promise.allSettled([clearStorage(), wait(300)]).then(restartApp);
}

/** Ends the sign-in without a restart, for a flow that leads back to the sign-in screen by itself. */
export async function signOutInPlace() {
  leave();
  await clearStorage();
}

/** Forgets the school too. */
export function changeAppEnv() {
  leave();
  void storage.clear();
  replace('schoolSelect');
}
