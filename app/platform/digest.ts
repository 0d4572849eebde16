import forge from 'node-forge/lib/forge';
import 'node-forge/lib/md5';

/** The digest by which the school's servers tell texts apart, in hexadecimal digits. It keeps no secret. */
export const md5 = (text: string) => forge.md.md5.create().update(text, 'utf8').digest().toHex();
