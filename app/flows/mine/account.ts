import { toast_cancel } from '#/feedback/toast';
import { AuthApi } from '#/net/api';
import { refreshTokens } from '#/net/request';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { session } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import { loginOut } from '#/session/signOut';

const isToLast = async () => (await storage.get('SAVE_LOGIN_AUTH')) === '1';

/** Every return to the app renews a sign-in that is to last, so that its week starts anew. */
export async function refreshAuthToken() {
  if (await isToLast()) {
    const tokens = await refreshTokens();
    // The user may have signed out while the answer was on its way.
    if (!(await isToLast())) return;
    if (tokens) await savaLoginInfo(tokens, true);
  }
  session.isLogin = true;
}

const PATIENCE = 3000;

/** Signs the user out on the platform, and then on the phone: at the latest after three seconds, whatever it answers. */
export async function userLoginOut() {
  // What is refused from now on is no news.
  session.isLogin = false;
  await Promise.race([AuthApi.logout(), wait(PATIENCE)]);
  toast_cancel();
  loginOut();
}
