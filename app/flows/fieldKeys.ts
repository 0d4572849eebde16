import { AuthActions } from '#/actions';
import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { loadCode } from '#/platform/loadCode';
import { dispatch, readState } from '#/session/session';

/** Kinds of form field that the school's servers take encrypted, in the order of their keys. */
const KINDS = { phone: '1', email: '2', password: '5', loginName: '6' };
export type Kind = keyof typeof KINDS;

const storedKeys = () => readState((state) => state.auth.desKey);

const loadCipher = () => loadCode(() => import('#/platform/cipher'));

/** Fetches the keys while the user is still typing. */
export function loadFieldKeys() {
  void loadCipher();
  inBackground(() => dispatch(AuthActions.getDesEncryptKey({ type: Object.values(KINDS) })));
}
export const prepareFieldKeys = () => {
  if (!storedKeys().length) loadFieldKeys();
};

/** The next submit fetches new ones. */
const forgetKeys = () => dispatch(AuthActions.setDesEncryptKey([]));

async function fieldKeys() {
  const stored = storedKeys();
  if (stored.length) return stored;
  const answer = await QMApi.queryDesEncryptKey(Object.values(KINDS));
  if (answer?.success) {
    dispatch(AuthActions.setDesEncryptKey(answer.data));
    return answer.data;
  }
}

/** Encrypts the fields of a form. Returns undefined if that fails; the user has seen a toast then. */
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
 * Sends a form whose fields the server takes encrypted: `sendEncrypted({ phone }, (fields) => dispatchAsync(…))`. A
 * refusal may mean that the server has new keys, so the next submit fetches them. There is no automatic retry, because
 * servers count wrong passwords.
 */
export async function sendEncrypted<Name extends Kind, Data>(
  fields: Record<Name, string>,
  send: (encrypted: Record<Name, string>) => Promise<ApiResponse<Data>>,
): Promise<ApiResponse<Data>> {
  const encrypted = await encryptFields(fields);
  if (!encrypted) return;
  const answer = await send(encrypted);
  if (answer && !answer.success) forgetKeys();
  return answer;
}
