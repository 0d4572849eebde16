/*
 * Turns the actions of the profile and account screens into requests and applies the result.
 * Changes of name, picture and e-mail address are merged into the user record, and the sign-in
 * goes on. A new password, a new phone or a removed phone ends it: the remembered login data is
 * cleared as far as it no longer fits, then the user is signed out with a message. The last flow
 * loads the auth store, on which the flows of the reading password build.
 */
import { AuthActions, SystemActions } from '#/actions';
import type { User } from '#/domain/records';
import { toast_fail, toast_info, toast_success } from '#/feedback/toast';
import { QMApi, SystemApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { forgetLoginForm, forgetLoginName, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { loads, takeEvery, takeLeading } from '../flow';

function updateUser(changed: Partial<User>) {
  // Merged into the current record, so the fields that have not changed survive.
  dispatch(AuthActions.setUser({ ...readState((state) => state.auth.user), ...changed }));
  // Other windows get the new record, too.
  dispatch(AuthActions.getUserInfo());
}

const pictureOf = (id: string) => `/cloud/file_access/${id}`;

/** The change has made the current sign-in invalid. */
function signInAgain(text: string) {
  loginOut(text);
  toast_success(text);
}

function passwordChanged() {
  void forgetPassword();
  signInAgain('密码修改成功，请使用新密码重新登入');
}

/** The user's own profile and account. */
export const profileFlows = () => [
  takeLeading(SystemActions.updateNickName, {
    request: ({ nickname }) => QMApi.userUpdate({ nickname }),
    onSuccess: (changed, { nickname }, screen) => {
      // The name that the school returns comes first; the one that was typed serves if the answer
      // has none.
      updateUser({ nickname: changed?.nickname ?? nickname });
      toast_info('昵称设置成功');
      screen.close();
    },
  }),
  takeEvery(SystemActions.updateAvatar, {
    // `takeEvery`, unlike the name: a second picture chosen during an upload is sent as well.
    request: ({ id }) => QMApi.userUpdate({ avatar: pictureOf(id) }),
    onSuccess: (changed, { id }) => {
      updateUser({ avatar: changed?.avatar ?? pictureOf(id) });
      toast_info('头像设置成功');
    },
  }),

  takeLeading(SystemActions.updatePassword, {
    request: ({ old_password, new_password }) => QMApi.changePassword({ old_password, new_password }),
    onSuccess: passwordChanged,
  }),
  // The code from the phone is verified before the address is changed.
  takeLeading(SystemActions.updateEmail, {
    request: async ({ mobile, code, email, action }) => {
      const verified = await QMApi.verifyCode({ mobile, code, action });
      // Returning nothing keeps `onSuccess` from running, so the old address stays.
      if (!verified?.success) return;
      // `void` turns the result of the toast into undefined, which ends the flow like a missing
      // answer.
      if (!verified.data.isOk) return void toast_fail('验证码不正确');
      return QMApi.changeEmail({ code, email });
    },
    onSuccess: async (_, { email }, screen) => {
      toast_success('绑定新邮箱成功');
      await forgetLoginName('email');
      updateUser({ email });
      screen.close();
    },
  }),
  takeLeading(SystemActions.updateMobile, {
    request: ({ mobile, code }) => QMApi.changeMobile({ code, mobile }),
    onSuccess: async () => {
      // Awaited before the sign-out, so that the sign-in form no longer finds the old data.
      await forgetLoginForm();
      signInAgain('绑定新手机号成功，请使用新手机号重新登入');
    },
  }),
  takeLeading(SystemActions.dismissMobile, {
    request: ({ password }) => QMApi.dismissMobile({ passWord: password }),
    onSuccess: async () => {
      await forgetLoginName('mobile');
      signInAgain('手机号解绑成功，请使用其他方式重新登入');
    },
  }),

  loads(SystemActions.getAuthStore, {
    refetchIfChanged: ({ mine }) => mine.authStore,
    request: () => SystemApi.authStore(),
    onSuccess: ({ auth }) => dispatch(SystemActions.setAuthStore(auth)),
  }),
];
