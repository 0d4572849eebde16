import { AuthActions } from '#/actions';
import type { On } from '#/actions/action';
import type { SignIn } from '#/actions/auth';
import { getIdentityList, heldUser, isRealStudent, joinUser } from '#/domain/identity';
import type { LoginResult, User } from '#/domain/records';
import { toastIfNoResponse } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { AuthApi, type LoginAnswer, QMApi } from '#/net/api';
import type { Headers } from '#/net/request';
import { storage } from '#/platform/storage';
import { keptLogin, keptUser } from '#/session/records';
import { dispatch, readState, session } from '#/session/session';
import { loads, takeEvery, toastRefusal } from '../flow';

/** Nobody is signed in yet: whatever token the device still holds stays out of it, and so does its sign-out. */
const asNobody = { Authorization: 'Bearer null' };

const keepNeedOfSpace = (needed: boolean) => storage.set({ need_select_space: needed ? '1' : '0' });

async function signIn(
  { checked, login_info }: SignIn,
  login: Promise<Answer<LoginAnswer>>,
): Promise<Answer<LoginResult>> {
  const answer = await login;
  if (!answer?.success) return answer;
  const { data } = answer;
  const roles = await QMApi.getUserInfo(undefined, { Authorization: `Bearer ${data.token}` });
  if (!roles) return;

  const need_select_space = roles.success && getIdentityList(roles.data).length > 0;
  // A device without room for these forgets them; whether it can keep the sign-in shows afterwards.
  await keepNeedOfSpace(need_select_space).catch(() => undefined);
  await (checked && login_info ? keptLogin.write(login_info).catch(keptLogin.remove) : keptLogin.remove());
  const result = {
    ...data,
    userId: data.id,
    id: data.authorId,
    nickname: data.realname,
    avatar: data.headImageUrl,
    access_token: data.token,
    refresh_token: data.refreshToken,
    need_select_space,
    // What the first screen shows would change right after it.
    ...(roles.success && { isRealStudent: isRealStudent(roles.data) }),
  };
  return { success: true, data: result };
}

/** The ways to sign in differ in what they send. Whether the tokens are kept is the screen's decision. */
const way = <P extends SignIn>(
  on: On<P, LoginResult>,
  login: (payload: P, headers: Headers) => Promise<Answer<LoginAnswer>>,
) =>
  takeEvery(on, {
    ask: (payload) => toastIfNoResponse(signIn(payload, login(payload, { ...asNobody, ...payload.device_info }))),
    refused: toastRefusal,
  });

const waysToSignIn = () => [
  way(AuthActions.signIn, ({ checked, phone, email, password }, headers) =>
    QMApi.phoneEmailCheckLogin({ weekNoLoginStatus: checked, phone, email, password }, headers),
  ),
  way(AuthActions.vordaLogin, ({ checked, username, password, schoolId }, headers) =>
    QMApi.vordaLogin({ weekNoLoginStatus: checked, loginName: username, password }, { schoolId, ...headers }),
  ),
  way(AuthActions.idAuthLogin, ({ checked, username, password, schoolCertify }, headers) =>
    QMApi.iAuthLogin({ weekNoLoginStatus: checked, loginName: username, password }, { schoolCertify, ...headers }),
  ),
];

/** What the account service and the course platform know of the signed-in user, in one record. */
async function userRecord(): Promise<Answer<User>> {
  const [account, platform] = await Promise.all([AuthApi.logInfo(), QMApi.getUserInfo()]);
  // Signed out meanwhile: nothing of the user may come back.
  if (!platform || !session.isLogin) return;

  // Who has no phone has an empty number: without any, nobody has told yet.
  const info = account?.success ? { mobile: '', ...account.data.info } : undefined;
  const held = readState(({ auth }) => auth.user);
  if (!platform.success) {
    // The account alone doesn't say who the user is in the courses: what is held of that stays.
    return info && held.id ? { success: true, data: { ...info, ...heldUser(held), id: held.id } } : platform;
  }
  const { data } = platform;
  if (data.schoolRoleInfos) await keepNeedOfSpace(getIdentityList(data).length > 0);
  return { success: true, data: joinUser(held, info, data) };
}

const getUserInfo = loads(AuthActions.getUserInfo, {
  held: ({ auth }) => auth.user,
  ask: userRecord,
  done: (user) => {
    void keptUser.write({ ...user });
    dispatch(AuthActions.setUser(user));
  },
});

export const signInFlows = () => [...waysToSignIn(), getUserInfo];
