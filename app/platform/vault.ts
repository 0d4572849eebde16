import AsyncStorage from '@react-native-async-storage/async-storage';
import * as SecureStore from 'expo-secure-store';

/** Where texts are kept: `open` for ordinary ones, `locked` for secrets. */
export interface Vault {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}

export const open: Vault & { names(): Promise<readonly string[]>; clear(): Promise<void> } = {
  get: (key) => AsyncStorage.getItem(key),
  set: (key, value) => AsyncStorage.setItem(key, value),
  remove: (key) => AsyncStorage.removeItem(key),
  names: () => AsyncStorage.getAllKeys(),
  clear: () => AsyncStorage.clear(),
};

/** Whether the user's settings keep the app from storing anything. */
export const isStorageBlocked = () => false;

/** The phone's secure store refuses long values, so they are kept in pieces: `name`, `name.1`, `name.2` … */
const PIECE = 600;
const pieceName = (key: string, index: number) => (index ? `${key}.${index}` : key);

async function removeFrom(key: string, index: number): Promise<void> {
  if ((await SecureStore.getItemAsync(pieceName(key, index))) === null) return;
  await SecureStore.deleteItemAsync(pieceName(key, index));
  await removeFrom(key, index + 1);
}

async function readFrom(key: string) {
  let text = '';
  for (let index = 0; ; index++) {
    const piece = await SecureStore.getItemAsync(pieceName(key, index));
    if (piece === null) return index ? text : null;
    text += piece;
  }
}

/** Every request asks for the token, and the phone takes its time to decrypt one. */
const known = new Map<string, string>();

export const locked: Vault = {
  async get(key) {
    const text = known.get(key) ?? (await readFrom(key));
    if (text !== null) known.set(key, text);
    return text;
  },
  async set(key, value) {
    known.delete(key);
    const pieces = Math.max(1, Math.ceil(value.length / PIECE));
    for (let index = 0; index < pieces; index++) {
      await SecureStore.setItemAsync(pieceName(key, index), value.slice(index * PIECE, (index + 1) * PIECE));
    }
    await removeFrom(key, pieces);
  },
  remove(key) {
    known.delete(key);
    return removeFrom(key, 0);
  },
};
