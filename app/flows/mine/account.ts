import { toast_cancel } from '#/feedback/toast';
import { AuthApi } from '#/net/api';
import { loginOut } from '#/session/signOut';

const PATIENCE = 3000;

/** Signs the user out on the platform, and then on the phone: at the latest after three seconds, whatever it answers. */
export async function userLoginOut() {
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  await Promise.race([AuthApi.logout(), patience]);
  toast_cancel();
  loginOut();
}
