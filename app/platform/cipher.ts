import { getRandomValues } from 'expo-crypto';
import forge from 'node-forge/lib/forge';
import 'node-forge/lib/des';
import { settings } from './settings';

const { createBuffer, decode64, decodeUtf8, encode64, encodeUtf8 } = forge.util;

/** DES takes eight bytes of key; a shorter text is filled up with zeros. */
const keyBytes = (key: string) => createBuffer(encodeUtf8(key).slice(0, 8).padEnd(8, '\0'));

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    console.error('cipher', error);
  }
}

/** DES-CBC with PKCS#7 padding, as Base64: the form in which the school's servers take sensitive fields. */
export const encryptDes = (text: string, key: string) =>
  attempt(() => {
    const cipher = forge.cipher.createCipher('DES-CBC', keyBytes(key));
    cipher.start({ iv: createBuffer(settings.fieldVector) });
    cipher.update(createBuffer(encodeUtf8(text)));
    if (!cipher.finish()) throw new Error('not encrypted');
    return encode64(cipher.output.getBytes());
  });

export const decryptDes = (text: string, key: string) =>
  attempt(() => {
    const cipher = forge.cipher.createDecipher('DES-CBC', keyBytes(key));
    cipher.start({ iv: createBuffer(settings.fieldVector) });
    cipher.update(createBuffer(decode64(text)));
    if (!cipher.finish()) throw new Error('not decrypted');
    return decodeUtf8(cipher.output.getBytes());
  });

export const randomHex = (bytes: number) =>
  Array.from(getRandomValues(new Uint8Array(bytes)), (byte) => byte.toString(16).padStart(2, '0')).join('');

/** Built from random bytes, since browsers offer `randomUUID` on secure addresses only. */
export function randomUuid() {
  const hex = randomHex(16);
  const variant = '89ab'[Number.parseInt(hex.charAt(16), 16) % 4];
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-${variant}${hex.slice(17, 20)}-${hex.slice(20)}`;
}
