import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { restartApp } from '#/platform/app';
import { leaveNotice } from '#/platform/notice';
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

/** Nothing is sent or received for the user any more. */
function leave() {
  Object.assign(session, {
    isLogin: false,
    access_group_token: null,
    group_touch_time: null,
    desk: null,
    watched: null,
  });
  dispatch(ImActions.stopListener());
}

/**
 * The one way a sign-in ends. What shows stays until the restart, which drops it all. The sign-in screen that follows
 * tells the user the `notice`.
 */
export function loginOut(notice = '') {
  if (getRouter().name === 'signIn') return;
  leave();
  // Also when the device fails to forget: what is left of the app is of no use to anybody.
  void Promise.allSettled([clearStorage(), notice && leaveNotice(notice), wait(300)]).then(() =>
    restartApp(notice || '已退出登录'),
  );
}

/** Forgets the school too. */
export function changeAppEnv() {
  leave();
  initStoreState();
  void storage.clear();
  replace('schoolSelect');
}
