import { AuthActions } from '#/actions';
import { dispatchAsync } from '#/session/session';
import { sendEncrypted } from '../fieldKeys';

/** Sends a verification code to a phone. Returns false if that was refused, and undefined without an answer. */
export async function sendPhoneCode(type: 'register' | 'reset' | 'changeMobile', phone: string) {
  const answer = await sendEncrypted({ phone }, (fields) =>
    dispatchAsync(AuthActions.getPhoneCheckCode({ type, ...fields })),
  );
  return answer?.success;
}
