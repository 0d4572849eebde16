import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { AuthActions } from '#/actions';
import type { LoginResult } from '#/domain/records';
import { toast_cancel, toast_loading } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { push, replace } from '#/session/navigation';
import { put } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import { chooseSpace, TEACHING_SPACE } from '#/session/space';

/** What the sign-in screens share: one attempt at a time, and where an accepted sign-in leads. */
export function useSignIn() {
  const [unsafe, setUnsafe] = useState<LoginResult>();
  const attempting = useRef(false);

  const save = async (result: LoginResult, checked: boolean) => {
    put(AuthActions.setUser(result));
    await savaLoginInfo(result, checked);
    setUnsafe(undefined);
  };
  const accept = async (result: LoginResult, checked: boolean) => {
    await save(result, checked);
    if (result.need_select_space) {
      return replace('identitySelect', { isLogin: true, title: t('auth:sign_in.handle_login.identity_select') });
    }
    await chooseSpace(TEACHING_SPACE);
    replace('root');
  };
  /** The account's problems come first; the choice of a space can wait. */
  const deal = async (result: LoginResult, checked: boolean) => {
    await save(result, checked);
    await chooseSpace(TEACHING_SPACE);
    replace('root');
    push('userEdit', { title: t('auth:sign_in.handle_deal.user_edit') });
  };

  /** `send` gets the form on its way; false means that it went nowhere. */
  const submit = (send: (callback: (result: LoginResult) => void) => Promise<boolean>, checked: boolean) => {
    if (attempting.current) return;
    Keyboard.dismiss();
    const callback = (result: LoginResult) => {
      toast_cancel();
      const safe = result.phoneStatus && !result.weakPass && !result.passwordExpiredStatus;
      if (safe) void accept(result, checked);
      else setUnsafe(result);
    };
    attempting.current = true;
    toast_loading(t('auth:sign_in.handle_submit.info3'), 6, () => {
      void send(callback).finally(() => {
        attempting.current = false;
      });
    });
  };
  return { submit, unsafe, accept, deal };
}
