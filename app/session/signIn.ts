import { Platform } from 'react-native';
import { AuthActions } from '#/actions';
import { justNowTimePassWeek, nowAs } from '#/domain/dates';
import { storage } from '#/platform/storage';
import { keptLogin, keptSchool, keptUser } from './records';
import { dispatch, readState, session } from './session';

type Tokens = { access_token?: string; refresh_token?: string };

/** From now on somebody is signed in. The device keeps it; `remember` holds it for a week. */
export async function savaLoginInfo({ access_token, refresh_token }: Tokens, remember: boolean) {
  if (!access_token || !refresh_token) return;
  // Another window may have chosen another school meanwhile. This one is about to follow it.
  const kept = await keptSchool.read();
  if (kept && kept.school.code !== readState(({ auth }) => auth.schoolConfig.school?.code)) return;
  await storage.set({
    access_token,
    refresh_token,
    refresh_token_state: '0',
    SAVE_LOGIN_AUTH: remember ? '1' : '0',
    LOGIN_TIME: nowAs(),
  });
  session.isLogin = true;
}

export const keptTokens = async (): Promise<Tokens> => ({
  access_token: (await storage.get('access_token')) ?? undefined,
  refresh_token: (await storage.get('refresh_token')) ?? undefined,
});

async function hasFreshLogin() {
  const remembered = await storage.get('SAVE_LOGIN_AUTH');
  const time = await storage.get('LOGIN_TIME');
  return Boolean(remembered) && remembered !== '0' && time !== null && !justNowTimePassWeek(time);
}

/** Takes up the sign-in that the device keeps. False: there is none that may be used without asking again. */
export async function resumeLogin() {
  if (!(await hasFreshLogin())) await clearStorage();
  session.isLogin = Boolean(await storage.get('access_token'));
  if (!session.isLogin) return false;
  // The last run may have ended while it renewed the token: then this one may try again.
  await storage.set({ refresh_token_state: '0' });
  // Without a network nobody else can say who the user is.
  const user = await keptUser.read();
  if (user) dispatch(AuthActions.setUser(user));
  return true;
}

/** A password that has been changed may not fill the next form, nor may one that others could read there. */
export async function forgetPassword() {
  const form = await keptLogin.read();
  if (form?.password) await keptLogin.write({ ...form, password: '' }).catch(keptLogin.remove);
}

/** Nor may a phone number or address that is no longer the user's. */
export async function forgetName(of: 'mobile' | 'email') {
  const form = await keptLogin.read();
  if (form && form.username === readState(({ auth }) => auth.user[of])) await keptLogin.remove();
}

/** For a user's record that breaks what shows it: all but the id is forgotten, and asked for anew. */
export function renewUser() {
  const { id } = readState(({ auth }) => auth.user);
  if (!session.isLogin || !id) return;
  dispatch(AuthActions.setUser({ id }));
  // Not removed: other windows would take that for a sign-out.
  void keptUser.write({ id }).then(() => dispatch(AuthActions.getUserInfo()));
}

/** Whoever has a new phone number signs in with it: the form that was used last may take only school accounts. */
export const forgetForm = () => keptLogin.remove();

export async function clearStorage() {
  await storage.remove(
    'access_token',
    'refresh_token',
    'refresh_token_state',
    // Kept by pages only, in a browser.
    'access_group_token',
    'LOGIN_AUTH',
    'user_sig',
    'SAVE_LOGIN_AUTH',
    'LOGIN_TIME',
    'select_space',
    'need_select_space',
  );
  // A phone is its owner's; at a browser somebody else may sit next.
  if (Platform.OS === 'web') await forgetPassword();
}
