import { AuthActions, SystemActions } from '#/actions';
import type { User } from '#/domain/records';
import { needAnswer, toast_info, toast_success } from '#/feedback/toast';
import { QMApi, SystemApi } from '#/net/api';
import { put, select } from '#/session/session';
import { forgetForm, forgetName, forgetPassword } from '#/session/signIn';
import { loginOut } from '#/session/signOut';
import { sendNewPassword } from '../auth/newPassword';
import { ownChange } from '../auth/ownChange';
import { every, leading, loads, tell } from '../flow';

/** Asks the school who the user is by now: a change may hold though its answer was lost, and other windows hear of it. */
const reload = () => put(AuthActions.getUserInfo());
function updateUser(changed: Partial<User>) {
  put(AuthActions.setUser({ ...select((state) => state.auth.user), ...changed }));
  reload();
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
  leading(SystemActions.updateNickName, {
    ask: ({ nickname }) => ownChange(QMApi.userUpdate({ nickname }), (user) => user.nickname === nickname),
    done: (changed, { nickname }, screen) => {
      updateUser({ nickname: changed?.nickname ?? nickname });
      toast_info('昵称设置成功');
      screen.close();
    },
  }),
  every(SystemActions.updateAvatar, {
    ask: ({ id }) =>
      ownChange(QMApi.userUpdate({ avatar: pictureOf(id) }), ({ avatar }) => avatar?.endsWith(pictureOf(id)) ?? false),
    done: (changed, { id }) => {
      updateUser({ avatar: changed?.avatar ?? pictureOf(id) });
      toast_info('头像设置成功');
    },
  }),

  leading(SystemActions.updatePassword, {
    ask: ({ old_password, new_password }) =>
      sendNewPassword(() => QMApi.changePassword({ old_password, new_password }), passwordChanged),
  }),
  // The code that reached the phone is checked before the address is changed.
  leading(SystemActions.updateEmail, {
    ask: async ({ mobile, code, email, action }) => {
      const proved = await needAnswer(QMApi.verifyCode({ mobile, code, action }));
      if (!proved?.success) return;
      if (!proved.data.isOk) return { success: false, code: 0, message: '验证码不正确' };
      return ownChange(QMApi.changeEmail({ code, email }), (user) => user.email === email);
    },
    done: async (_, { email }, screen) => {
      toast_success('绑定新邮箱成功');
      await forgetName('email');
      updateUser({ email });
      screen.close();
    },
    refused: tell,
  }),
  leading(SystemActions.updateMobile, {
    ask({ mobile, code }) {
      // Their own number is refused, and holds all the same.
      const before = select(({ auth }) => auth.user.mobile);
      return ownChange(QMApi.changeMobile({ code, mobile }), (now) => now.mobile === mobile && mobile !== before);
    },
    done: async () => {
      await forgetForm();
      signInAgain('绑定新手机号成功，请使用新手机号重新登入');
    },
    refused: tell,
  }),
  leading(SystemActions.dismissMobile, {
    ask: ({ password }) => ownChange(QMApi.dismissMobile({ passWord: password }), ({ mobile }) => mobile === ''),
    done: async () => {
      await forgetName('mobile');
      signInAgain('手机号解绑成功，请使用其他方式重新登入');
    },
    refused: tell,
  }),

  loads(SystemActions.getAuthStore, {
    held: ({ mine }) => mine.authStore,
    ask: () => SystemApi.authStore(),
    done: ({ auth }) => put(SystemActions.setAuthStore(auth)),
  }),
];
