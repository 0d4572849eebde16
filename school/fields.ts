import { constants, createDecipheriv, privateDecrypt } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { refuse } from './refusal';
import type { School } from './school';

/** Eight digits that the apps of this school know too. */
const VECTOR = '20260901';

const unreadable = () => refuse(3003101, '参数解密失败');

/** Reads a form field that the app encrypted with one of the keys handed out: DES-CBC, in Base64. */
export function decrypt(school: School, kind: '1' | '2' | '5' | '6', field: string) {
  try {
    const key = Buffer.from(school.fieldKeys[kind] ?? '').subarray(0, 8);
    // DES with one key is triple DES with the same key three times, which Node still offers.
    const cipher = createDecipheriv('des-ede3-cbc', Buffer.concat([key, key, key]), VECTOR);
    return Buffer.concat([cipher.update(field, 'base64'), cipher.final()]).toString('utf8');
  } catch {
    return unreadable();
  }
}

/** Reads a reading password, which the app encrypted with this school's public key. */
export function decryptReading(field: string) {
  const key = readFileSync(join(__dirname, 'readingKey.pem'));
  try {
    // Node no longer takes off this scheme's padding by itself: 0, 2, random bytes, 0, the text.
    const block = privateDecrypt({ key, padding: constants.RSA_NO_PADDING }, Buffer.from(field, 'base64'));
    return block[1] === 2 ? block.subarray(block.indexOf(0, 2) + 1).toString('utf8') : unreadable();
  } catch {
    return unreadable();
  }
}
