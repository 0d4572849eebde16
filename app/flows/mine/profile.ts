import { AuthActions, SystemActions } from '#/actions';
import type { User } from '#/domain/records';
import { toast_info, toast_success, toastIfNoResponse } from '#/feedback/toast';
import { QMApi, SystemApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { forgetForm, forgetName, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { loads, takeEvery, takeLeading, toastRefusal } from '../flow';

function updateUser(changed: Partial<User>) {
  dispatch(AuthActions.setUser({ ...readState((state) => state.auth.user), ...changed }));
  // Other windows hear of it.
  dispatch(AuthActions.getUserInfo());
}

const pictureOf = (id: string) => `/cloud/file_access/${id}`;

/** What was changed is part of the sign-in, so the user signs in anew. */
function signInAgain(text: string) {
  loginOut(text);
  toast_success(text);
}

function passwordChanged() {
  void forgetPassword();
  signInAgain('密码修改成功，请使用新密码重新登入');
}

/** What users change about themselves. */
export const profileFlows = () => [
  takeLeading(SystemActions.updateNickName, {
    ask: ({ nickname }) => QMApi.userUpdate({ nickname }),
    done: (changed, { nickname }, screen) => {
      updateUser({ nickname: changed?.nickname ?? nickname });
      toast_info('昵称设置成功');
      screen.close();
    },
  }),
  takeEvery(SystemActions.updateAvatar, {
    ask: ({ id }) => QMApi.userUpdate({ avatar: pictureOf(id) }),
    done: (changed, { id }) => {
      updateUser({ avatar: changed?.avatar ?? pictureOf(id) });
      toast_info('头像设置成功');
    },
  }),

  takeLeading(SystemActions.updatePassword, {
    ask: ({ old_password, new_password }) => QMApi.changePassword({ old_password, new_password }),
    done: passwordChanged,
  }),
  // The code that reached the phone is checked before the address is changed.
  takeLeading(SystemActions.updateEmail, {
    ask: async ({ mobile, code, email, action }) => {
      const proved = await toastIfNoResponse(QMApi.verifyCode({ mobile, code, action }));
      if (!proved?.success) return;
      if (!proved.data.isOk) return { success: false, code: 0, message: '验证码不正确' };
      return QMApi.changeEmail({ code, email });
    },
    done: async (_, { email }, screen) => {
      toast_success('绑定新邮箱成功');
      await forgetName('email');
      updateUser({ email });
      screen.close();
    },
    refused: toastRefusal,
  }),
  takeLeading(SystemActions.updateMobile, {
    ask: ({ mobile, code }) => QMApi.changeMobile({ code, mobile }),
    done: async () => {
      await forgetForm();
      signInAgain('绑定新手机号成功，请使用新手机号重新登入');
    },
    refused: toastRefusal,
  }),
  takeLeading(SystemActions.dismissMobile, {
    ask: ({ password }) => QMApi.dismissMobile({ passWord: password }),
    done: async () => {
      await forgetName('mobile');
      signInAgain('手机号解绑成功，请使用其他方式重新登入');
    },
    refused: toastRefusal,
  }),

  loads(SystemActions.getAuthStore, {
    held: ({ mine }) => mine.authStore,
    ask: () => SystemApi.authStore(),
    done: ({ auth }) => dispatch(SystemActions.setAuthStore(auth)),
  }),
];
