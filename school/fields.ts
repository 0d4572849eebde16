import { createDecipheriv } from 'node:crypto';
import type { School } from './school';
import { refuse } from './service';

/** Eight digits that the apps of this school know too. */
const VECTOR = '20260901';

/** Reads a form field that the app encrypted with one of the keys handed out: DES-CBC, in Base64. */
export function decrypt(school: School, kind: '1' | '2' | '5' | '6', field: string) {
  try {
    const key = Buffer.from(school.fieldKeys[kind] ?? '').subarray(0, 8);
    // DES with one key is triple DES with the same key three times, which Node still offers.
    const cipher = createDecipheriv('des-ede3-cbc', Buffer.concat([key, key, key]), VECTOR);
    return Buffer.concat([cipher.update(field, 'base64'), cipher.final()]).toString('utf8');
  } catch {
    return refuse(3003101, '参数解密失败');
  }
}
