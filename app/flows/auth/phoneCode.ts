import { AuthActions } from '#/actions';
import { ask } from '#/session/session';
import { encryptFields } from '../fieldKeys';

/** Has a code sent to a phone. Gives false when it was refused; without an answer nobody knows, and nothing is said. */
export async function sendPhoneCode(type: 'register' | 'reset' | 'changeMobile', phone: string) {
  const fields = await encryptFields({ phone });
  if (!fields) return false;
  const answer = await ask(AuthActions.getPhoneCheckCode({ type, ...fields }));
  return answer?.success;
}
