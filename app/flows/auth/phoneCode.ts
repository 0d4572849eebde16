import { AuthActions } from '#/actions';
import { dispatchAsync } from '#/session/session';
import { sendEncrypted } from '../fieldKeys';

/** Has a code sent to a phone. Gives false when it was refused; without an answer nobody knows, and nothing is said. */
export async function sendPhoneCode(type: 'register' | 'reset' | 'changeMobile', phone: string) {
  const answer = await sendEncrypted({ phone }, (fields) =>
    dispatchAsync(AuthActions.getPhoneCheckCode({ type, ...fields })),
  );
  return answer?.success;
}
