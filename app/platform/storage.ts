import { plainVault, secureVault } from './vault';

/** These keys go to the device's secure store, all others to ordinary storage. */
const SECRETS = ['access_token', 'refresh_token', 'access_group_token', 'user_sig', 'LOGIN_AUTH', 'RECORD_KEY'];
const vaultOf = (key: string) => (SECRETS.includes(key) ? secureVault : plainVault);

let last: Promise<unknown> = Promise.resolve();

/** Runs one after the other, in the order of the calls: a read sees every write that was called before it. */
function enqueue<T>(work: () => Promise<T>): Promise<T> {
  const next = last.then(work);
  last = next.catch(() => undefined);
  return next;
}

/** Texts by key, which the device keeps between starts. */
export const storage = {
  get: (key: string) => enqueue(() => vaultOf(key).get(key)),
  /** The stored text, or a new one that is stored now. */
  getOrCreate: (key: string, create: () => string) =>
    enqueue(async () => {
      const stored = await vaultOf(key).get(key);
      if (stored) return stored;
      const created = create();
      await vaultOf(key).set(key, created);
      return created;
    }),
  /** A value may be a promise: later calls wait for it. `undefined` changes nothing. */
  set: (pairs: Record<string, string | Promise<string | undefined>>) =>
    enqueue(async () => {
      for (const [key, value] of Object.entries(pairs)) {
        const text = await value;
        if (text !== undefined) await vaultOf(key).set(key, text);
      }
    }),
  remove: (...keys: string[]) =>
    enqueue(async () => {
      for (const key of keys) await vaultOf(key).remove(key);
    }),
  /** The keys with this prefix, except secrets. */
  names: (prefix: string) => enqueue(async () => (await plainVault.names()).filter((name) => name.startsWith(prefix))),
  clear: () =>
    enqueue(async () => {
      await plainVault.clear();
      for (const key of SECRETS) await secureVault.remove(key);
    }),
};
