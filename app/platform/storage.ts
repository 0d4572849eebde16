import { locked, open } from './vault';

/** Kept under the device's own protection; everything else is ordinary storage. */
const SECRETS = ['access_token', 'refresh_token', 'access_group_token', 'user_sig', 'LOGIN_AUTH', 'RECORD_KEY'];
const vaultOf = (key: string) => (SECRETS.includes(key) ? locked : open);

let last: Promise<unknown> = Promise.resolve();

/** One after the other, in the order of the calls: a read sees every write that was asked for before it. */
function inOrder<T>(work: () => Promise<T>): Promise<T> {
  const next = last.then(work);
  last = next.catch(() => undefined);
  return next;
}

/** What the device keeps between starts: texts by name. */
export const storage = {
  get: (key: string) => inOrder(() => vaultOf(key).get(key)),
  /** The kept text, or a new one that is kept from now on. */
  getOrMake: (key: string, make: () => string) =>
    inOrder(async () => {
      const kept = await vaultOf(key).get(key);
      if (kept) return kept;
      const made = make();
      await vaultOf(key).set(key, made);
      return made;
    }),
  /** A text may still be on its way: it keeps its place. What comes to nothing changes nothing. */
  set: (pairs: Record<string, string | Promise<string | undefined>>) =>
    inOrder(async () => {
      for (const [key, value] of Object.entries(pairs)) {
        const text = await value;
        if (text !== undefined) await vaultOf(key).set(key, text);
      }
    }),
  remove: (...keys: string[]) =>
    inOrder(async () => {
      for (const key of keys) await vaultOf(key).remove(key);
    }),
  /** The names that begin like this, secrets aside. */
  names: (start: string) => inOrder(async () => (await open.names()).filter((name) => name.startsWith(start))),
  clear: () =>
    inOrder(async () => {
      await open.clear();
      for (const key of SECRETS) await locked.remove(key);
    }),
};
