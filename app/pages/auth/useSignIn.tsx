/*
 * Carries a sign-in from the form to the next screen. `submit` encrypts the fields and dispatches
 * the request, and `onAccepted` sorts the answer: a result without problems goes straight to
 * `finishSignIn`, any other waits in `unsafe` until the user decides in the modal, which leads to
 * `finishSignIn` as well. The `stage` ref guards these steps, moving from `form` to `attempt` and
 * `entered`, and to `closed` when the screen goes away. It is a ref because callbacks that run
 * late must see the present stage and not the one of their render.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { AuthActions } from '#/actions';
import type { TypedAction } from '#/actions/action';
import type { SignIn } from '#/actions/auth';
import { Remark, useForm } from '#/components';
import type { LoginResult, RememberedLogin } from '#/domain/records';
import { toast_cancel, toast_fail, toast_loading } from '#/feedback/toast';
import { type Kind, sendEncrypted } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { getLoginDeviceInfo } from '#/platform/device';
import { push, pushOnNextTick, resetTo } from '#/session/navigation';
import { storedLogin } from '#/session/records';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import { chooseSpace, TEACHING_SPACE } from '#/session/space';
import { LoginRemindModal } from './LoginRemindModal';

/**
 * Maps the type of a saved login to its screen. `orvia` has no entry because it belongs to the
 * first screen itself.
 */
const OTHER_SCREENS = { idCard: 'signIdCard', idAuth: 'signIdAuth' } as const;
/** the time limit of the two requests of a sign-in */
const MAX_SIGN_IN_SECONDS = 20;
/**
 * With `work` it starts that work along with the loading toast; without it, only the toast is
 * shown.
 */
const showBusy = (work?: () => void) => toast_loading(t('auth:sign_in.handle_submit.info3'), MAX_SIGN_IN_SECONDS, work);

/** Shared by all sign-in forms: restores the last form, sends one attempt at a time, and opens the next screen. */
export function useSignIn(type: RememberedLogin['type']) {
  const [form, setField, setForm] = useForm({ username: '', password: '', checked: true });
  // The screen may have been opened without parameters, hence the empty object.
  const { notice } = useRoute<RouteProp<Routes, 'signIn' | 'signIdCard' | 'signIdAuth'>>().params ?? {};
  const [unsafe, setUnsafe] = useState<LoginResult>();
  const stage = useRef<'form' | 'attempt' | 'entered' | 'closed'>('form');

  // The stage is set again here because the cleanup leaves it at `closed`, and the effect runs
  // anew when a dependency changes.
  useEffect(() => {
    stage.current = 'form';
    void storedLogin.read().then((saved) => {
      if (!saved) return;
      const { username, password, checked } = saved;
      // Example: on the `orvia` screen a saved `idCard` login opens `signIdCard` with the same
      // notice. On the `idCard` screen a saved `idAuth` login changes nothing.
      if (saved.type === type) setForm({ username, password, checked });
      // The first sign-in screen opens the one that was used last.
      else if (type === 'orvia' && saved.type !== 'orvia') push(OTHER_SCREENS[saved.type], { notice });
    });
    // The toast is cancelled only if this form's attempt is still running. `closed` makes
    // `onAccepted` drop an answer that arrives later.
    return () => {
      if (stage.current === 'attempt') toast_cancel();
      stage.current = 'closed';
    };
  }, [type, notice, setForm]);

  /** `opensAccount` opens the account settings instead of the choice of a space. */
  const finishSignIn = async (result: LoginResult, opensAccount = false) => {
    // Keeps a second press in the modal from finishing the same sign-in twice while the first is
    // still being saved.
    if (stage.current === 'entered') return;
    stage.current = 'entered';
    // Saving comes before the user is put in the store. If it fails, no user is set, no screen
    // opens, and the stage returns to `form` so that another attempt is possible.
    try {
      await savaLoginInfo(result, form.checked);
    } catch (error) {
      console.error('The sign-in could not be kept', error);
      stage.current = 'form';
      return toast_fail('存储空间不足，请清理后重新登录');
    }
    dispatch(AuthActions.setUser(result));
    setUnsafe(undefined);
    // When the account settings are to open, the choice of a space is skipped and the teaching
    // space is taken, even if `need_select_space` is set.
    if (result.need_select_space && !opensAccount) {
      return resetTo('identitySelect', { isLogin: true, title: t('auth:sign_in.handle_login.identity_select') });
    }
    // Not awaited, so the navigation below does not wait for it.
    void chooseSpace(TEACHING_SPACE);
    resetTo('root');
    // Comes after the reset, so the account page lies on top of the root screen.
    if (opensAccount) pushOnNextTick('userEdit', { title: t('auth:sign_in.handle_deal.user_edit') });
  };

  // All three conditions must hold. A result with a good `phoneStatus` but a `weakPass`, for
  // example, is kept in `unsafe` and shown in the modal.
  const onAccepted = (result: LoginResult) => {
    if (stage.current === 'closed') return;
    toast_cancel();
    if (result.phoneStatus && !result.weakPass && !result.passwordExpiredStatus) void finishSignIn(result);
    else setUnsafe(result);
  };

  /** Sends the form: `name` is the field for the user name, `request` creates the sign-in action. */
  const submit = <Name extends Kind>(
    name: Name,
    request: (
      fields: Record<Name | 'password', string>,
      rest: Omit<SignIn, 'password'>,
    ) => TypedAction<unknown, LoginResult>,
    schoolCertify?: string,
  ) => {
    // A press during a running attempt just shows the busy toast again. After `entered` or
    // `closed` it does nothing.
    if (stage.current === 'attempt') return showBusy();
    if (stage.current !== 'form') return;
    // Set before the toast starts the work, so a second press in between already counts as a
    // repeat.
    stage.current = 'attempt';
    const attempt = async () => {
      const { username, password, checked } = form;
      const login_info = checked ? { ...form, type, schoolCertify } : undefined;
      const device_info = await getLoginDeviceInfo();
      // The computed key turns `name` into the field: `'email'` gives `{ email: username, password
      // }`. TypeScript cannot follow a generic computed key, hence the cast.
      const answer = await sendEncrypted(
        { [name]: username, password } as Record<Name | 'password', string>,
        (fields) => dispatchAsync(request(fields, { checked, login_info, device_info })),
      );
      if (answer?.success) onAccepted(answer.data);
    };
    // Runs after success and failure alike. `finishSignIn` sets `entered` before its first
    // `await`, so a successful sign-in is not put back to `form` here.
    const release = () => {
      if (stage.current === 'attempt') stage.current = 'form';
    };
    showBusy(() => void attempt().finally(release));
  };

  const remind = (
    <LoginRemindModal
      result={unsafe}
      onLogin={(result) => finishSignIn(result)}
      onDeal={(result) => finishSignIn(result, true)}
    />
  );
  return { form, into: setField, submit, remind, notice: notice && <Remark text={notice} /> };
}
