import { AuthActions } from '#/actions';
import type { On } from '#/actions/action';
import { getIdentityList, isRealStudent, manageSpaces } from '#/domain/identity';
import type { LoginResult, User } from '#/domain/records';
import { toast_fail } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { AuthApi, type LoginAnswer, QMApi } from '#/net/api';
import { storage } from '#/platform/storage';
import { keptLogin, keptUser, type RememberedLogin } from '#/session/records';
import { put, session } from '#/session/session';
import { call, every } from '../flow';

/** Nobody is signed in yet: whatever token the device still holds stays out of it, and so does its sign-out. */
const asNobody = { Authorization: 'Bearer null' };

const keepNeedOfSpace = (needed: boolean) => storage.set({ need_select_space: needed ? '1' : '0' });

/** What every way of signing in has in common. */
type SignIn = { checked: boolean; login_info?: RememberedLogin; callback?: (result: LoginResult) => void };

/** The ways to sign in differ in what they send. Whether the tokens are kept is the screen's decision. */
const signInFlow = <P extends SignIn>(on: On<P>, ask: (payload: P) => Promise<Answer<LoginAnswer>>) =>
  every<P>(on, function* (payload) {
    const answer = yield* call(ask, payload);
    if (!answer) return;
    if (!answer.success || !answer.data) return toast_fail(answer.success ? '' : answer.message);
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
  });

const signIn = signInFlow(AuthActions.signIn, ({ phone, email, password, checked, device_info }) =>
  QMApi.phoneEmailCheckLogin({ weekNoLoginStatus: checked, phone, email, password }, { ...asNobody, ...device_info }),
);

/** Brings the record of the signed-in user up to date: the account's own fields, and those of the course platform. */
const getUserInfo = every(AuthActions.getUserInfo, function* (payload) {
  const account = yield* call(AuthApi.logInfo);
  if (!account) return;
  const platform = yield* call(QMApi.getUserInfo);
  if (!platform || (!account.success && !platform.success)) return;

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

export const signInFlows = () => [signIn, getUserInfo];
