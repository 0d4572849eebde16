import * as cipher from './cipher';

/** The key has 64 hexadecimal digits. */
export const encrypt = async (text: string, key: string) => cipher.encrypt(text, key);
export const decrypt = async (encrypted: string, key: string) => cipher.decrypt(encrypted, key);
