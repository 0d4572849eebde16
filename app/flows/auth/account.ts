import { AuthActions } from '#/actions';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { needAnswer, toast_cancel, toast_fail, toast_loading, toast_success } from '#/feedback/toast';
import type { Answer, Refused } from '#/net/answer';
import { QMApi } from '#/net/api';
import { quietly } from '#/net/request';
import { startWith } from '#/session/navigation';
import { askTwice, put, session } from '#/session/session';
import { forgetForm, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { every, latest, leading, tell } from '../flow';
import { sendNewPassword } from './newPassword';
import { ownChange } from './ownChange';

const NO_SUCH_ACCOUNT = 5100030;
const as = (token?: string) => ({ Authorization: `Bearer ${token}` });

/** The form itself doesn't show that something is on its way. Every outcome has a toast that takes this one's place. */
function waitFor<A>(asked: Promise<Answer<A>>) {
  toast_loading();
  return needAnswer(asked);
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

/** The phone, as it is sent, that was given the last code for a new account: it had none then. */
let newPhone: string | undefined;
const isTaken = ({ message }: Refused) => /已.*(注册|存在)/.test(message) && !message.includes('邮箱');
/**
 * A sign-up may have arrived although its answer was lost, and browsers repeat such a request by themselves: then the first
 * that the user hears is that the phone has an account.
 */
function tellTaken(refusal: Refused, phone: string) {
  if (phone !== newPhone || !isTaken(refusal)) return tell(refusal);
  const { message } = refusal;
  toast_cancel();
  showAlertDialog('提示', `${message}。刚才的注册可能已经成功，请直接登录。`, [
    cancel(),
    proceed('去登录', () => void forgetForm().then(() => startWith('signIn'))),
  ]);
}

type Forgotten = Record<'phone' | 'code' | 'password', string>;
/** A forgotten password: the code gives a token for the account, and the account one for the change. */
async function resetPassword({ phone, code, password }: Forgotten): Promise<Answer> {
  const proved = await QMApi.verifyPhoneCode({ code, phone });
  if (!proved?.success) return proved;
  const account = await QMApi.getUserInfo(undefined, as(proved.data));
  if (!account?.success) return account?.code === 401 ? { ...account, message: '验证码错误' } : account;
  const { authorId, token } = account.data;
  const answer = await quietly(() => QMApi.modifyPassword({ authorId, newPassWord: password }, as(token)));
  if (answer?.success) return answer;
  // The school ends all sign-ins when a password changes. The code's was good until now, so it tells what was lost.
  const after = await askTwice(() => quietly(() => QMApi.getUserInfo(undefined, as(proved.data))));
  return after?.success === false && after.code === 401 ? { success: true, data: undefined } : answer;
}

/** Keys for form fields, codes that prove a phone number or an address, and what these codes allow. */
export const accountFlows = () => [
  // The keys that are still under way may be those of the school before.
  latest(AuthActions.getDesEncryptKey, {
    ask: ({ type }) => QMApi.queryDesEncryptKey(type),
    done: (keys) => put(AuthActions.setDesEncryptKey(keys)),
  }),

  every(AuthActions.getPhoneCheckCode, {
    ask: async ({ type, phone }) => {
      const answer = await needAnswer(QMApi.getPhoneCheckCode({ action: type, phone }));
      if (type === 'register' && answer?.success !== false) newPhone = phone;
      return answer;
    },
    done: () => toast_success('获取手机验证码成功'),
    refused: (refusal, { phone }) => {
      if (refusal.code === NO_SUCH_ACCOUNT) toast_fail('该手机号尚未绑定账号或已被禁用');
      else tellTaken(refusal, phone);
    },
  }),
  every(AuthActions.getEmailCode, {
    ask: ({ email }) => QMApi.findBackPassword({ email }),
    done: () => toast_success('获取邮件验证码成功'),
    refused: tell,
  }),

  // A double press must not end in a refusal: what follows changes the account once.
  leading(AuthActions.signUp, {
    ask: (account) => waitFor(QMApi.freeRegister({ ...account, agreement: true })),
    done: () => returnToSignIn('注册成功', forgetForm()),
    refused: (refusal, { phone }) => tellTaken(refusal, phone),
  }),
  leading(AuthActions.modifyPassword, {
    ask: (forgotten) => waitFor(resetPassword(forgotten)),
    done: passwordChanged,
    refused: tell,
  }),
  leading(AuthActions.vordaModifyPhone, {
    ask: ({ authorId, password }) =>
      waitFor(sendNewPassword(() => QMApi.modifyPassword({ authorId, newPassWord: password }), passwordChanged)),
    refused: tell,
  }),

  leading(AuthActions.vordaBindPhone, {
    ask: ({ phone, mobile, code }) =>
      waitFor(ownChange(QMApi.currentUserBindPhone({ phone, code }), (user) => user.mobile === mobile)),
    done: async () => {
      const text = '绑定手机号成功，请使用新手机号重新登入';
      await forgetForm();
      loginOut(text);
      toast_success(text);
    },
    refused: tell,
  }),
];
