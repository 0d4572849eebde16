import { Platform } from 'react-native';
import { AuthActions } from '#/actions';
import { formatNow, justNowTimePassWeek } from '#/domain/dates';
import { storage } from '#/platform/storage';
import { storedLogin, storedSchool, storedUser } from './records';
import { dispatch, readState, session } from './session';

type Tokens = { access_token?: string; refresh_token?: string };

/**
 * Signs the user in and stores the tokens. With `remember` the sign-in lasts for a week, otherwise until the app
 * closes.
 */
export async function savaLoginInfo({ access_token, refresh_token }: Tokens, remember: boolean) {
  if (!access_token || !refresh_token) return;
  // Another window may have chosen another school meanwhile: this one is about to restart there.
  const stored = await storedSchool.read();
  if (stored && stored.school.code !== readState(({ auth }) => auth.schoolConfig.school?.code)) return;
  // The stored event signature may be that of somebody who is still signed in in another window.
  if (!session.isLogin) await storage.remove('user_sig');
  await storage.set({
    access_token,
    refresh_token,
    refresh_token_state: '0',
    SAVE_LOGIN_AUTH: remember ? '1' : '0',
    LOGIN_TIME: formatNow(),
  });
  session.isLogin = true;
}

export const storedTokens = async (): Promise<Tokens> => ({
  access_token: (await storage.get('access_token')) ?? undefined,
  refresh_token: (await storage.get('refresh_token')) ?? undefined,
});

async function hasFreshLogin() {
  const isRemembered = await storage.get('SAVE_LOGIN_AUTH');
  const time = await storage.get('LOGIN_TIME');
  return Boolean(isRemembered) && isRemembered !== '0' && time !== null && !justNowTimePassWeek(time);
}

/** Resumes the stored sign-in. False if there is none, or if it has expired. */
export async function resumeLogin() {
  if (!(await hasFreshLogin())) await clearStorage();
  session.isLogin = Boolean(await storage.get('access_token'));
  if (!session.isLogin) return false;
  // The app may have been closed during a token refresh: allows another one.
  await storage.set({ refresh_token_state: '0' });
  // Without a network the user record can't be loaded.
  const user = await storedUser.read();
  if (user) dispatch(AuthActions.setUser(user));
  return true;
}

/** Removes the password from the stored sign-in form: it has changed, or others could read it there. */
export async function forgetPassword() {
  const form = await storedLogin.read();
  if (form?.password) await storedLogin.write({ ...form, password: '' }).catch(storedLogin.remove);
}

/** Removes that form if it has a phone number or e-mail address that is no longer the user's. */
export async function forgetLoginName(of: 'mobile' | 'email') {
  const form = await storedLogin.read();
  if (form && form.username === readState(({ auth }) => auth.user[of])) await storedLogin.remove();
}

/** Reloads a user record that may break the screens: everything but the id is dropped. */
export function reloadUser() {
  const { id } = readState(({ auth }) => auth.user);
  if (!session.isLogin || !id) return;
  dispatch(AuthActions.setUser({ id }));
  // Not removed: other windows would take that as a sign-out.
  void storedUser.write({ id }).then(() => dispatch(AuthActions.getUserInfo()));
}

/** With a new phone number the user signs in by phone: the last form may have been the one for school accounts. */
export const forgetLoginForm = () => storedLogin.remove();

export async function clearStorage() {
  await storage.remove(
    'access_token',
    'refresh_token',
    'refresh_token_state',
    // Stored only by web pages, in a browser.
    'access_group_token',
    'LOGIN_AUTH',
    'user_sig',
    'SAVE_LOGIN_AUTH',
    'LOGIN_TIME',
    'select_space',
    'need_select_space',
  );
  // Others may use the same browser.
  if (Platform.OS === 'web') await forgetPassword();
}
