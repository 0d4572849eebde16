import { AuthActions } from '#/actions';
import { toast_fail, toast_loading, toast_success } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { resetTo } from '#/session/navigation';
import { whileWaiting } from '#/session/sending';
import { dispatch, session } from '#/session/session';
import { forgetLoginForm, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { takeEvery, takeLatest, takeLeading } from '../flow';

const NO_SUCH_ACCOUNT = 5100030;
const withToken = (token?: string) => ({ Authorization: `Bearer ${token}` });

/** Shows a loading toast, since these forms have no busy state. The toast for the outcome replaces it. */
function withLoadingToast<A>(request: Promise<ApiResponse<A>>) {
  toast_loading();
  return whileWaiting(() => request);
}

/** After a new account or password the user has to sign in with it. `form` prepares the sign-in form for that. */
async function returnToSignIn(text: string, form: Promise<void>) {
  const wasSignedIn = session.isLogin;
  // Signing out restarts the app. Otherwise the browser's back button would lead to screens of the previous session.
  if (wasSignedIn) loginOut(text);
  await form;
  toast_success(text);
  if (!wasSignedIn) resetTo('signIn');
}
const passwordChanged = () => returnToSignIn('密码修改成功', forgetPassword());

type Forgotten = Record<'phone' | 'code' | 'password', string>;
/** The code from the phone gives a token for the account, and the account's record gives the token for the change. */
async function resetPassword({ phone, code, password }: Forgotten): Promise<ApiResponse> {
  const verified = await QMApi.verifyPhoneCode({ code, phone });
  if (!verified?.success) return verified;
  const account = await QMApi.getUserInfo(undefined, withToken(verified.data));
  if (account && !account.success) toast_fail(account.code === 401 ? '验证码错误' : account.message);
  if (!account?.success) return account;
  const { authorId, token } = account.data;
  return QMApi.modifyPassword({ authorId, newPassWord: password }, withToken(token));
}

/**
 * Encryption keys for form fields, verification codes, and what needs such a code: sign-up, new passwords and phones.
 */
export const accountFlows = () => [
  // A request that is still in flight may return the keys of the previous school.
  takeLatest(AuthActions.getDesEncryptKey, {
    request: ({ type }) => QMApi.queryDesEncryptKey(type),
    onSuccess: (keys) => dispatch(AuthActions.setDesEncryptKey(keys)),
  }),

  takeEvery(AuthActions.getPhoneCheckCode, {
    request: ({ type, phone }) => QMApi.getPhoneCheckCode({ action: type, phone }),
    onSuccess: () => toast_success('获取手机验证码成功'),
    onRefused: ({ code, message }) => toast_fail(code === NO_SUCH_ACCOUNT ? '该手机号尚未绑定账号或已被禁用' : message),
  }),
  takeEvery(AuthActions.getEmailCode, {
    request: ({ email }) => QMApi.findBackPassword({ email }),
    onSuccess: () => toast_success('获取邮件验证码成功'),
  }),

  // `takeLeading`, so that a double tap doesn't end in a refusal: the code is valid only once.
  takeLeading(AuthActions.signUp, {
    request: (account) => withLoadingToast(QMApi.freeRegister({ ...account, agreement: true })),
    onSuccess: () => returnToSignIn('注册成功', forgetLoginForm()),
  }),
  takeLeading(AuthActions.modifyPassword, {
    request: (forgotten) => withLoadingToast(resetPassword(forgotten)),
    onSuccess: passwordChanged,
  }),
  takeLeading(AuthActions.vordaModifyPhone, {
    request: ({ authorId, password }) => withLoadingToast(QMApi.modifyPassword({ authorId, newPassWord: password })),
    onSuccess: passwordChanged,
  }),

  takeLeading(AuthActions.vordaBindPhone, {
    request: ({ phone, code }) => withLoadingToast(QMApi.currentUserBindPhone({ phone, code })),
    onSuccess: async () => {
      const text = '绑定手机号成功，请使用新手机号重新登入';
      await forgetLoginForm();
      loginOut(text);
      toast_success(text);
    },
  }),
];
