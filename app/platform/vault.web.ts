import { decrypt, encrypt, toBytes, toText } from './encryption.web';
import { randomHex } from './ids';
import type { Vault } from './vault';

/** The school's pages share the app's origin and use the same names, so ours carry a prefix. */
const OPEN = 'orvia:';
const LOCKED = 'orvia-locked:';

const openNames = () =>
  Object.keys(localStorage).flatMap((key) => (key.startsWith(OPEN) ? [key.slice(OPEN.length)] : []));

export const open: Vault & { names(): Promise<readonly string[]>; clear(): Promise<void> } = {
  get: async (key) => localStorage.getItem(OPEN + key),
  set: async (key, value) => localStorage.setItem(OPEN + key, value),
  remove: async (key) => localStorage.removeItem(OPEN + key),
  names: async () => openNames(),
  clear: async () => {
    for (const name of openNames()) localStorage.removeItem(OPEN + name);
  },
};

export function isStorageBlocked() {
  try {
    return !localStorage;
  } catch {
    return true;
  }
}

const done = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** The one key, which the browser keeps beside the origin's data. */
async function openLock<Key>(make: () => Promise<Key>): Promise<Key> {
  const request = indexedDB.open('orvia', 1);
  request.onupgradeneeded = () => request.result.createObjectStore('keys');
  const base = await done(request);
  const kept: Key | undefined = await done(base.transaction('keys').objectStore('keys').get('lock'));
  if (kept) return kept;
  const made = await make();
  // Two windows may start at once: the first key to be stored is the one that both use.
  const keys = base.transaction('keys', 'readwrite').objectStore('keys');
  const first: Key | undefined = await done(keys.get('lock'));
  if (!first) await done(keys.put(made, 'lock'));
  return first ?? made;
}

function lockOf<Key>(make: () => Promise<Key>) {
  let lock: Promise<Key> | undefined;
  return () => {
    lock ??= openLock(make);
    return lock;
  };
}

/** No script can read this key out. */
const theLock = lockOf(() =>
  crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']),
);

const encrypted: Vault = {
  async get(key) {
    const text = localStorage.getItem(LOCKED + key);
    if (text === null) return null;
    try {
      const bytes = toBytes(text);
      const plain = await crypto.subtle.decrypt(
        { name: 'AES-GCM', iv: bytes.slice(0, 12) },
        await theLock(),
        bytes.slice(12),
      );
      return new TextDecoder().decode(plain);
    } catch {
      return null;
    }
  },
  async set(key, value) {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const body = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await theLock(), new TextEncoder().encode(value));
    localStorage.setItem(LOCKED + key, toText(new Uint8Array([...iv, ...new Uint8Array(body)])));
  },
  remove: async (key) => localStorage.removeItem(LOCKED + key),
};

const ownLock = lockOf(async () => randomHex(32));

/**
 * Browsers encrypt only on https and on localhost. On plain http, as at a computer's address in the same network, the app
 * does it itself. Whoever looks through the plain storage, or copies it, learns nothing; but scripts of this address can
 * read the key, as can somebody who has the browser's files, and what travels there is open to the whole network.
 */
const sealed: Vault = {
  async get(key) {
    const text = localStorage.getItem(LOCKED + key);
    return (text && (await decrypt(text, await ownLock()))) ?? null;
  },
  async set(key, value) {
    const text = await encrypt(value, await ownLock());
    if (text) localStorage.setItem(LOCKED + key, text);
  },
  remove: encrypted.remove,
};

const secrets = globalThis.crypto?.subtle ? encrypted : sealed;

export const locked: Vault = {
  ...secrets,
  async remove(key) {
    await secrets.remove(key);
    // The school's pages were given the same secret under its bare name; it must not outlive the sign-in.
    localStorage.removeItem(key);
  },
};
