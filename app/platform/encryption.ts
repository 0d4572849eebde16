import * as cipher from './cipher';

/** Makes a text unreadable without the key, which is 64 hexadecimal digits. */
export const encrypt = async (text: string, key: string) => cipher.encrypt(text, key);
export const decrypt = async (sealed: string, key: string) => cipher.decrypt(sealed, key);
