import { AuthActions } from '#/actions';
import { toast_fail, toast_loading, toast_success, toastIfNoResponse } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';
import { startWith } from '#/session/navigation';
import { dispatch, session } from '#/session/session';
import { forgetForm, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { takeEvery, takeLatest, takeLeading, toastRefusal } from '../flow';

const NO_SUCH_ACCOUNT = 5100030;
const as = (token?: string) => ({ Authorization: `Bearer ${token}` });

/** The form itself doesn't show that something is on its way. Every outcome has a toast that takes this one's place. */
function waitFor<A>(asked: Promise<Answer<A>>) {
  toast_loading();
  return toastIfNoResponse(asked);
}

/**
 * There is a new account or password: now the user signs in with it, whoever was signed in until now. `form` makes the form
 * ready for that.
 */
async function returnToSignIn(text: string, form: Promise<void>) {
  const wasSignedIn = session.isLogin;
  // A browser's back key would lead to the screens of whoever was signed in: only a restart drops them.
  if (wasSignedIn) loginOut(text);
  await form;
  toast_success(text);
  if (!wasSignedIn) startWith('signIn');
}
const passwordChanged = () => returnToSignIn('密码修改成功', forgetPassword());

type Forgotten = Record<'phone' | 'code' | 'password', string>;
/** A forgotten password: the code gives a token for the account, and the account one for the change. */
async function resetPassword({ phone, code, password }: Forgotten): Promise<Answer> {
  const proved = await QMApi.verifyPhoneCode({ code, phone });
  if (!proved?.success) return proved;
  const account = await QMApi.getUserInfo(undefined, as(proved.data));
  if (!account?.success) return account?.code === 401 ? { ...account, message: '验证码错误' } : account;
  const { authorId, token } = account.data;
  return QMApi.modifyPassword({ authorId, newPassWord: password }, as(token));
}

/** Keys for form fields, codes that prove a phone number or an address, and what these codes allow. */
export const accountFlows = () => [
  // The keys that are still under way may be those of the school before.
  takeLatest(AuthActions.getDesEncryptKey, {
    ask: ({ type }) => QMApi.queryDesEncryptKey(type),
    done: (keys) => dispatch(AuthActions.setDesEncryptKey(keys)),
  }),

  takeEvery(AuthActions.getPhoneCheckCode, {
    ask: ({ type, phone }) => toastIfNoResponse(QMApi.getPhoneCheckCode({ action: type, phone })),
    done: () => toast_success('获取手机验证码成功'),
    refused: (refusal) => {
      if (refusal.code === NO_SUCH_ACCOUNT) toast_fail('该手机号尚未绑定账号或已被禁用');
      else toastRefusal(refusal);
    },
  }),
  takeEvery(AuthActions.getEmailCode, {
    ask: ({ email }) => QMApi.findBackPassword({ email }),
    done: () => toast_success('获取邮件验证码成功'),
    refused: toastRefusal,
  }),

  // A double press must not end in a refusal: what follows changes the account once.
  takeLeading(AuthActions.signUp, {
    ask: (account) => waitFor(QMApi.freeRegister({ ...account, agreement: true })),
    done: () => returnToSignIn('注册成功', forgetForm()),
    refused: toastRefusal,
  }),
  takeLeading(AuthActions.modifyPassword, {
    ask: (forgotten) => waitFor(resetPassword(forgotten)),
    done: passwordChanged,
    refused: toastRefusal,
  }),
  takeLeading(AuthActions.vordaModifyPhone, {
    ask: ({ authorId, password }) => waitFor(QMApi.modifyPassword({ authorId, newPassWord: password })),
    done: passwordChanged,
    refused: toastRefusal,
  }),

  takeLeading(AuthActions.vordaBindPhone, {
    ask: ({ phone, code }) => waitFor(QMApi.currentUserBindPhone({ phone, code })),
    done: async () => {
      const text = '绑定手机号成功，请使用新手机号重新登入';
      await forgetForm();
      loginOut(text);
      toast_success(text);
    },
    refused: toastRefusal,
  }),
];
