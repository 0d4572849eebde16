import { toast_cancel } from '#/feedback/toast';
import { AuthApi } from '#/net/api';
import { refreshTokens } from '#/net/request';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { session } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import { loginOut } from '#/session/signOut';

const isSignInRemembered = async () => (await storage.get('SAVE_LOGIN_AUTH')) === '1';

/** Refreshes the tokens each time the user returns to the app, since a remembered sign-in expires after a week. */
export async function refreshAuthToken() {
  if (await isSignInRemembered()) {
    const tokens = await refreshTokens();
    // The user may have signed out meanwhile.
    if (!(await isSignInRemembered())) return;
    if (tokens) await savaLoginInfo(tokens, true);
  }
  session.isLogin = true;
}

const MAX_LOGOUT_WAIT_MS = 3000;

/** Signs out on the server first, but doesn't wait for it longer than `MAX_LOGOUT_WAIT_MS`. */
export async function userLoginOut() {
  // From now on, refused requests don't mean that the sign-in has expired.
  session.isLogin = false;
  await Promise.race([AuthApi.logout(), wait(MAX_LOGOUT_WAIT_MS)]);
  toast_cancel();
  loginOut();
}
