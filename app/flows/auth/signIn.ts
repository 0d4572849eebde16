import { AuthActions } from '#/actions';
import type { On } from '#/actions/action';
import type { SignIn } from '#/actions/auth';
import { getIdentityList, isRealStudent, manageSpaces } from '#/domain/identity';
import type { User } from '#/domain/records';
import { toast_fail } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { AuthApi, type LoginAnswer, QMApi } from '#/net/api';
import type { Headers } from '#/net/request';
import { storage } from '#/platform/storage';
import { keptLogin, keptUser } from '#/session/records';
import { put, session } from '#/session/session';
import { call, every } from '../flow';

/** Nobody is signed in yet: whatever token the device still holds stays out of it, and so does its sign-out. */
const asNobody = { Authorization: 'Bearer null' };

const keepNeedOfSpace = (needed: boolean) => storage.set({ need_select_space: needed ? '1' : '0' });

function* signIn(payload: SignIn, login: Promise<Answer<LoginAnswer>>) {
  const answer = yield* call(() => login);
  if (!answer) return;
  if (!answer.success) return toast_fail(answer.message);
  const { data } = answer;

  const roles = yield* call(QMApi.getUserInfo, undefined, { Authorization: `Bearer ${data.token}` });
  if (!roles) return toast_fail('网络请求失败，请检查网络！');
  const need_select_space = roles.success && getIdentityList(roles.data).length > 0;

  const { checked, login_info, callback } = payload;
  yield* call(keepNeedOfSpace, need_select_space);
  yield* call(() => (checked && login_info ? keptLogin.write(login_info) : keptLogin.remove()));
  session.isLogin = true;
  callback?.({
    ...data,
    userId: data.id,
    id: data.authorId,
    nickname: data.realname,
    avatar: data.headImageUrl,
    access_token: data.token,
    refresh_token: data.refreshToken,
    need_select_space,
  });
}

/** The ways to sign in differ in what they send. Whether the tokens are kept is the screen's decision. */
const way = <P extends SignIn>(on: On<P>, login: (payload: P, headers: Headers) => Promise<Answer<LoginAnswer>>) =>
  every<P>(on, function* (payload) {
    try {
      yield* signIn(payload, login(payload, { ...asNobody, ...payload.device_info }));
    } finally {
      payload.ended?.();
    }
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

/** Brings the record of the signed-in user up to date: the account's own fields, and those of the course platform. */
const getUserInfo = every(AuthActions.getUserInfo, function* (payload) {
  const account = yield* call(AuthApi.logInfo);
  if (!account) return;
  const platform = yield* call(QMApi.getUserInfo);
  if (!platform || (!account.success && !platform.success)) return;
  // Signed out meanwhile: nothing of the user may come back.
  if (!session.isLogin) return;

  let user = (account.success ? account.data.info : {}) as User;
  if (platform.success) {
    const { data } = platform;
    const identities = getIdentityList(data);
    yield* call(keepNeedOfSpace, identities.length > 0);
    user = {
      ...user,
      userId: data.id,
      id: data.authorId,
      nickname: data.nickname ?? '',
      realname: data.realname ?? '',
      avatar: data.headImageUrl || user.avatar,
      schools: data.schoolRoleInfos,
      fileCapacity: data.userFileCapacityLevel,
      isRealStudent: isRealStudent(data),
      manageSpaces: manageSpaces(identities),
    };
  }
  payload?.callback?.(user);
  yield* call(keptUser.write, user as User & Record<string, unknown>);
  put(AuthActions.setUser(user));
});

export const signInFlows = () => [...waysToSignIn(), getUserInfo];
