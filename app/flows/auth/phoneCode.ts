import { AuthActions } from '#/actions';
import { ask } from '#/session/session';
import { sendEncrypted } from '../fieldKeys';

/** Has a code sent to a phone. Gives false when it was refused; without an answer nobody knows, and nothing is said. */
export async function sendPhoneCode(type: 'register' | 'reset' | 'changeMobile', phone: string) {
  const answer = await sendEncrypted({ phone }, (fields) => ask(AuthActions.getPhoneCheckCode({ type, ...fields })));
  return answer?.success;
}
