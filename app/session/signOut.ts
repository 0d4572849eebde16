import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { restartApp } from '#/platform/app';
import { saveNotice } from '#/platform/notice';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { getRouter, replace } from './navigation';
import { dispatch, session } from './session';
import { clearStorage } from './signIn';

export function initStoreState() {
  dispatch(AuthActions.initAuthState());
  dispatch(ImActions.initIMState());
  dispatch(HomeActions.initHomeState());
  dispatch(SystemActions.initSystemState());
  dispatch(MessageActions.initMsgState());
}

/** Stops requests and events of the user. */
function clearSession() {
  Object.assign(session, {
    isLogin: false,
    access_group_token: null,
    group_touch_time: null,
    watchReports: null,
  } satisfies Partial<typeof session>);
  dispatch(ImActions.stopListener());
}

/**
 * Every sign-out goes through here. The screen and the store stay as they are until the restart. The sign-in screen then
 * shows the `notice`.
 */
export function loginOut(notice = '') {
  if (getRouter().name === 'signIn') return;
  clearSession();
  // Restarts even if the storage fails: the running app is of no use without a sign-in.
  void Promise.allSettled([clearStorage(), notice && saveNotice(notice), wait(300)]).then(() =>
    restartApp(notice || '已退出登录'),
  );
}

/** Signs out and removes everything from the device, the school included. */
export function changeAppEnv() {
  clearSession();
  session.drafts = null;
  initStoreState();
  void storage.clear();
  replace('schoolSelect');
}
