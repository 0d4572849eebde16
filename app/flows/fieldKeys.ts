import { AuthActions } from '#/actions';
import { toast_fail, toastIfNoResponse, toastUnreachable } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';
import { loadCode } from '#/platform/loadCode';
import { dispatch, readState } from '#/session/session';

/** Kinds of form field that the school's servers take encrypted, in the order of their keys. */
const KINDS = { phone: '1', email: '2', password: '5', loginName: '6' };
export type Kind = keyof typeof KINDS;

const heldKeys = () => readState((state) => state.auth.desKey);

const loadCipher = () => loadCode(() => import('#/platform/cipher'));

/** Has the keys fetched while the user still types. */
export function loadFieldKeys() {
  void loadCipher();
  dispatch(AuthActions.getDesEncryptKey({ type: Object.values(KINDS) }));
}
export const prepareFieldKeys = () => {
  if (!heldKeys().length) loadFieldKeys();
};

/** The next press fetches new ones. */
const forgetKeys = () => dispatch(AuthActions.setDesEncryptKey([]));

async function fieldKeys() {
  const held = heldKeys();
  if (held.length) return held;
  const answer = await toastIfNoResponse(QMApi.queryDesEncryptKey(Object.values(KINDS)));
  if (answer?.success) {
    dispatch(AuthActions.setDesEncryptKey(answer.data));
    return answer.data;
  }
  if (answer) toast_fail(answer.message);
}

/**
 * Encrypts the fields of a form, which go out through `sendEncrypted`. Nothing comes back when that can't be done; the
 * user has been told by then.
 */
export async function encryptFields<Name extends Kind>(fields: Record<Name, string>) {
  const keys = await fieldKeys();
  if (!keys) return;
  const cipher = await loadCipher();
  if (!cipher) return toastUnreachable();
  const encrypted = {} as Record<Name, string>;
  for (const name of Object.keys(fields) as Name[]) {
    const key = keys[Object.keys(KINDS).indexOf(name)];
    const text = key && cipher.encryptDes(fields[name], key);
    if (!text) {
      forgetKeys();
      return toast_fail('加密失败，请重试');
    }
    encrypted[name] = text;
  }
  return encrypted;
}

/**
 * Sends a form whose fields the server takes encrypted: `sendEncrypted({ phone }, (fields) => dispatchAsync(…))`. A refusal may
 * mean that the school has new keys, so the next press fetches them. There is no second try by itself: schools count
 * wrong passwords.
 */
export async function sendEncrypted<Name extends Kind, Data>(
  fields: Record<Name, string>,
  send: (encrypted: Record<Name, string>) => Promise<Answer<Data>>,
): Promise<Answer<Data>> {
  const encrypted = await encryptFields(fields);
  if (!encrypted) return;
  const answer = await send(encrypted);
  if (answer && !answer.success) forgetKeys();
  return answer;
}
