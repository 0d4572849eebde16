import { AuthActions } from '#/actions';
import { put } from '#/session/session';
import { encryptFields } from '../fieldKeys';

/** Has a code sent to a phone. Gives false when it was refused; without an answer nobody knows, and nothing is said. */
export async function sendPhoneCode(type: 'register' | 'reset' | 'changeMobile', phone: string) {
  const fields = await encryptFields({ phone });
  if (!fields) return false;
  return new Promise<boolean>((resolve) => {
    put(AuthActions.getPhoneCheckCode({ type, ...fields, callback: ({ success }) => resolve(success) }));
  });
}
