import * as cipher from './cipher';

/** Makes a text unreadable without the key, which is 64 hexadecimal digits. */
export const seal = async (text: string, key: string) => cipher.seal(text, key);
export const unseal = async (sealed: string, key: string) => cipher.unseal(sealed, key);
