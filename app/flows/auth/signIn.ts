import { AuthActions } from '#/actions';
import type { ActionCreator } from '#/actions/action';
import type { SignIn } from '#/actions/auth';
import { getIdentityList, isRealStudent, mergeUser, userFieldsOf } from '#/domain/identity';
import type { LoginResult, User } from '#/domain/records';
import { AuthApi, type LoginAnswer, QMApi } from '#/net/api';
import type { RequestHeaders } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { storage } from '#/platform/storage';
import { storedLogin, storedUser } from '#/session/records';
import { whileWaiting } from '#/session/sending';
import { dispatch, readState, session } from '#/session/session';
import { leaveLostSpace } from '#/session/space';
import { loads, takeEvery } from '../flow';

/** Replaces an old token that the device may still have, so that its expiry can't interfere with the new sign-in. */
const withoutToken = { Authorization: 'Bearer null' };

const storeNeedsSpace = (needed: boolean) => storage.set({ need_select_space: needed ? '1' : '0' });

async function signIn(
  { checked, login_info }: SignIn,
  login: Promise<ApiResponse<LoginAnswer>>,
): Promise<ApiResponse<LoginResult>> {
  const answer = await login;
  if (!answer?.success) return answer;
  const { data } = answer;
  const roles = await QMApi.getUserInfo(undefined, { Authorization: `Bearer ${data.token}` });
  if (!roles) return;

  const need_select_space = roles.success && getIdentityList(roles.data).length > 0;
  // Not fatal if the device's storage is full: the tokens are stored later, and that shows an error.
  await storeNeedsSpace(need_select_space).catch(() => undefined);
  await (checked && login_info ? storedLogin.write(login_info).catch(storedLogin.remove) : storedLogin.remove());
  const result = {
    ...data,
    userId: data.id,
    id: data.authorId,
    nickname: data.realname,
    avatar: data.headImageUrl,
    access_token: data.token,
    refresh_token: data.refreshToken,
    need_select_space,
    // Without this, the first screen would change right after it has opened.
    ...(roles.success && { isRealStudent: isRealStudent(roles.data) }),
  };
  return { success: true, data: result };
}

/** One flow for each way to sign in. It returns the tokens, and the screen decides whether to store them. */
const signInFlow = <P extends SignIn>(
  on: ActionCreator<P, LoginResult>,
  login: (payload: P, headers: RequestHeaders) => Promise<ApiResponse<LoginAnswer>>,
) =>
  takeEvery(on, {
    request: (payload) =>
      whileWaiting(() => signIn(payload, login(payload, { ...withoutToken, ...payload.device_info }))),
  });

const signInWays = () => [
  signInFlow(AuthActions.signIn, ({ checked, phone, email, password }, headers) =>
    QMApi.phoneEmailCheckLogin({ weekNoLoginStatus: checked, phone, email, password }, headers),
  ),
  signInFlow(AuthActions.vordaLogin, ({ checked, username, password, schoolId }, headers) =>
    QMApi.vordaLogin({ weekNoLoginStatus: checked, loginName: username, password }, { schoolId, ...headers }),
  ),
  signInFlow(AuthActions.idAuthLogin, ({ checked, username, password, schoolCertify }, headers) =>
    QMApi.iAuthLogin({ weekNoLoginStatus: checked, loginName: username, password }, { schoolCertify, ...headers }),
  ),
];

/** Combines the user's records of the account service and the course platform. */
async function loadUser(): Promise<ApiResponse<User>> {
  const [account, platform] = await Promise.all([AuthApi.logInfo(), QMApi.getUserInfo()]);
  // After a sign-out, the user's record must not return to the store.
  if (!platform || !session.isLogin) return;

  // Without a phone the number is empty. If it were missing, the account would count as not loaded yet.
  const info = account?.success ? { mobile: '', ...account.data.info } : undefined;
  const stored = readState(({ auth }) => auth.user);
  if (!platform.success) {
    // The account lacks the user's id and roles in courses: keep the stored ones.
    return info && stored.id ? { success: true, data: { ...info, ...userFieldsOf(stored), id: stored.id } } : platform;
  }
  const { data } = platform;
  if (data.schoolRoleInfos) await storeNeedsSpace(getIdentityList(data).length > 0);
  return { success: true, data: mergeUser(stored, info, data) };
}

const getUserInfo = loads(AuthActions.getUserInfo, {
  refetchIfChanged: ({ auth }) => auth.user,
  request: loadUser,
  onSuccess: (user) => {
    void storedUser.write({ ...user });
    dispatch(AuthActions.setUser(user));
    leaveLostSpace(user);
  },
});

export const signInFlows = () => [...signInWays(), getUserInfo];
