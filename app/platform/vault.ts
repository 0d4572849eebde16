import AsyncStorage from '@react-native-async-storage/async-storage';
import * as SecureStore from 'expo-secure-store';

/** Stores texts by key: `plainVault` for ordinary ones, `secureVault` for secrets. */
export interface Vault {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}

export const plainVault: Vault & { names(): Promise<readonly string[]>; clear(): Promise<void> } = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, value) => AsyncStorage.setItem(key, value),
  remove: (key) => AsyncStorage.removeItem(key),
  names: () => AsyncStorage.getAllKeys(),
  clear: () => AsyncStorage.clear(),
};

/** Whether the user's settings block all storage. */
export const isStorageBlocked = () => false;

/** The phone's secure store refuses long values, so they are split: `name`, `name.1`, `name.2` … */
const CHUNK_LENGTH = 600;
const chunkKey = (key: string, index: number) => (index ? `${key}.${index}` : key);

async function removeChunks(key: string, index: number): Promise<void> {
  if ((await SecureStore.getItemAsync(chunkKey(key, index))) === null) return;
  await SecureStore.deleteItemAsync(chunkKey(key, index));
  await removeChunks(key, index + 1);
}

async function readChunks(key: string) {
  let text = '';
  for (let index = 0; ; index++) {
    const chunk = await SecureStore.getItemAsync(chunkKey(key, index));
    if (chunk === null) return index ? text : null;
    text += chunk;
  }
}

/** Every request reads the token, and phones are slow to decrypt it. */
const cache = new Map<string, string>();

export const secureVault: Vault = {
  async get(key) {
    const text = cache.get(key) ?? (await readChunks(key));
    if (text !== null) cache.set(key, text);
    return text;
  },
  async set(key, value) {
    cache.delete(key);
    const count = Math.max(1, Math.ceil(value.length / CHUNK_LENGTH));
    for (let index = 0; index < count; index++) {
      const chunk = value.slice(index * CHUNK_LENGTH, (index + 1) * CHUNK_LENGTH);
      await SecureStore.setItemAsync(chunkKey(key, index), chunk);
    }
    await removeChunks(key, count);
  },
  remove(key) {
    cache.delete(key);
    return removeChunks(key, 0);
  },
};
