import { decrypt, encrypt, toBytes, toText } from './encryption.web';
import { randomHex } from './ids';
import type { Vault } from './vault';

/** The school's pages share the app's origin and use the same keys, so the app's have a prefix. */
const PLAIN_PREFIX = 'orvia:';
const SECURE_PREFIX = 'orvia-locked:';

const plainNames = () =>
  Object.keys(localStorage).flatMap((key) => (key.startsWith(PLAIN_PREFIX) ? [key.slice(PLAIN_PREFIX.length)] : []));

export const plainVault: Vault & { names(): Promise<readonly string[]>; clear(): Promise<void> } = {
  get: async (key) => localStorage.getItem(PLAIN_PREFIX + key),
  set: async (key, value) => localStorage.setItem(PLAIN_PREFIX + key, value),
  remove: async (key) => localStorage.removeItem(PLAIN_PREFIX + key),
  names: async () => plainNames(),
  clear: async () => {
    for (const name of plainNames()) localStorage.removeItem(PLAIN_PREFIX + name);
  },
};

export function isStorageBlocked() {
  try {
    return !localStorage;
  } catch {
    return true;
  }
}

const resultOf = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** The encryption key from IndexedDB, which is created at first use. */
async function loadKey<Key>(create: () => Promise<Key>): Promise<Key> {
  const request = indexedDB.open('orvia', 1);
  request.onupgradeneeded = () => request.result.createObjectStore('keys');
  const database = await resultOf(request);
  const stored: Key | undefined = await resultOf(database.transaction('keys').objectStore('keys').get('lock'));
  if (stored) return stored;
  const created = await create();
  // Two windows may start at once: both use the key that was stored first.
  const keys = database.transaction('keys', 'readwrite').objectStore('keys');
  const first: Key | undefined = await resultOf(keys.get('lock'));
  if (!first) await resultOf(keys.put(created, 'lock'));
  return first ?? created;
}

function cachedKey<Key>(create: () => Promise<Key>) {
  let key: Promise<Key> | undefined;
  return () => {
    key ??= loadKey(create);
    return key;
  };
}

/** Not extractable: no script can read this key. */
const webCryptoKey = cachedKey(() =>
  crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']),
);

const webCryptoVault: Vault = {
  async get(key) {
    const text = localStorage.getItem(SECURE_PREFIX + key);
    if (text === null) return null;
    try {
      const bytes = toBytes(text);
      const plainText = await crypto.subtle.decrypt(
        { name: 'AES-GCM', iv: bytes.slice(0, 12) },
        await webCryptoKey(),
        bytes.slice(12),
      );
      return new TextDecoder().decode(plainText);
    } catch {
      return null;
    }
  },
  async set(key, value) {
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const bytes = new TextEncoder().encode(value);
    const body = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await webCryptoKey(), bytes);
    localStorage.setItem(SECURE_PREFIX + key, toText(new Uint8Array([...iv, ...new Uint8Array(body)])));
  },
  remove: async (key) => localStorage.removeItem(SECURE_PREFIX + key),
};

const libraryKey = cachedKey(async () => randomHex(32));

/**
 * Web Crypto exists only on https and localhost. On plain http, such as a computer's address in the local network, a
 * library encrypts. That protects a copy of `localStorage`, but scripts of the same origin can read the key, as can
 * anybody with the browser's files, and the traffic itself is unencrypted.
 */
const libraryVault: Vault = {
  async get(key) {
    const text = localStorage.getItem(SECURE_PREFIX + key);
    return (text && (await decrypt(text, await libraryKey()))) ?? null;
  },
  async set(key, value) {
    const text = await encrypt(value, await libraryKey());
    if (text) localStorage.setItem(SECURE_PREFIX + key, text);
  },
  remove: webCryptoVault.remove,
};

const vault = globalThis.crypto?.subtle ? webCryptoVault : libraryVault;

export const secureVault: Vault = {
  ...vault,
  async remove(key) {
    await vault.remove(key);
    // The school's pages get the same secret without a prefix; it must not outlive the sign-in.
    localStorage.removeItem(key);
  },
};
