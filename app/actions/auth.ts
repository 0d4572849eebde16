/*
 * Defines the actions for signing in, the account and the school's settings. The three sign-in
 * actions add their own way of naming the user to the shared `SignIn` fields, and `dispatchAsync`
 * resolves with a `LoginResult` for each of them. Flows and slices match on the string given to
 * `action`, so each string has to stay unique across the app.
 */
import type { LoginResult, RememberedLogin, User } from '#/domain/records';
import type { SchoolRecord } from '#/domain/school';
import { action } from './action';

/** What every way of signing in sends; names and passwords are encrypted by then. */
export type SignIn = {
  /**
   * Encrypted before the action is made, so a handler must not encrypt it a second time.
   */
  password: string;
  /** stay signed in for a week */
  checked: boolean;
  /**
   * Optional: handlers have to cope with a sign-in that carries no remembered login.
   */
  login_info?: RememberedLogin;
  device_info: Record<string, string>;
};

/** Signing in and the account. */
export const AuthActions = {
  initAuthState: action('AUTH_INIT_STATE'),
  signIn: action<SignIn & { phone?: string; email?: string }, LoginResult>('AUTH_SIGN_IN'),
  vordaLogin: action<SignIn & { username: string; schoolId: string }, LoginResult>('AUTH_VORDA_LOGIN'),
  idAuthLogin: action<SignIn & { username: string; schoolCertify: string }, LoginResult>('AUTH_ID_AUTH_LOGIN'),
  /** `phone` is encrypted */
  vordaBindPhone: action<{ phone: string; code: string }>('AUTH_VORDA_BIND_PHONE'),
  vordaModifyPhone: action<{ password: string; authorId: string }>('AUTH_VORDA_MODIFY_PHONE'),
  signUp: action<{ phone: string; phoneCheckCode: string; password: string; email: string }>('AUTH_SIGN_UP'),
  setUser: action<Partial<User>>('AUTH_SET_USER'),
  getUserInfo: action<undefined, User>('AUTH_GET_USER_INFO'),
  getDesEncryptKey: action<{ type: string[] }>('AUTH_GET_DES_KEY'),
  setDesEncryptKey: action<string[]>('AUTH_SET_DES_KEY'),
  getPhoneCheckCode: action<{ type: string; phone: string }>('AUTH_GET_PHONE_CODE'),
  getEmailCode: action<{ email: string }>('AUTH_GET_EMAIL_CODE'),
  modifyPassword: action<{ phone: string; code: string; password: string }>('AUTH_MODIFY_PASSWORD'),
  schoolConfig: action<SchoolRecord>('AUTH_SET_SCHOOL_CONFIG'),
};
