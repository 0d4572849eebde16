import forge from 'node-forge/lib/forge';
import 'node-forge/lib/aes';
import 'node-forge/lib/des';
import { randomHex } from './ids';
import { settings } from './settings';

const { createBuffer, decode64, decodeUtf8, encode64, encodeUtf8, hexToBytes } = forge.util;

/** DES takes eight bytes of key; a shorter text is padded with zeros. */
const keyBytes = (key: string) => createBuffer(encodeUtf8(key).slice(0, 8).padEnd(8, '\0'));

function logErrors<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    console.error('cipher', error);
  }
}

/** DES-CBC with PKCS#7 padding, as Base64: the form in which the school's servers take sensitive fields. */
export const encryptDes = (text: string, key: string) =>
  logErrors(() => {
    const cipher = forge.cipher.createCipher('DES-CBC', keyBytes(key));
    cipher.start({ iv: createBuffer(settings.fieldVector) });
    cipher.update(createBuffer(encodeUtf8(text)));
    if (!cipher.finish()) throw new Error('not encrypted');
    return encode64(cipher.output.getBytes());
  });

const IV_BYTES = 12;
const TAG_BYTES = 16;

/** AES-GCM with a key of 64 hexadecimal digits, for texts that only this device reads. */
export const encrypt = (text: string, key: string) =>
  logErrors(() => {
    const iv = hexToBytes(randomHex(IV_BYTES));
    const cipher = forge.cipher.createCipher('AES-GCM', hexToBytes(key));
    cipher.start({ iv });
    cipher.update(createBuffer(encodeUtf8(text)));
    cipher.finish();
    return encode64(iv + cipher.mode.tag.getBytes() + cipher.output.getBytes());
  });

export const decrypt = (encrypted: string, key: string) =>
  logErrors(() => {
    const bytes = decode64(encrypted);
    const decipher = forge.cipher.createDecipher('AES-GCM', hexToBytes(key));
    const start = IV_BYTES + TAG_BYTES;
    decipher.start({ iv: bytes.slice(0, IV_BYTES), tag: createBuffer(bytes.slice(IV_BYTES, start)) });
    decipher.update(createBuffer(bytes.slice(start)));
    if (!decipher.finish()) throw new Error('not decrypted');
    return decodeUtf8(decipher.output.getBytes());
  });
