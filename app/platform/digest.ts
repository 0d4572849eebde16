import forge from 'node-forge/lib/forge';
import 'node-forge/lib/md5';

/** In lowercase hexadecimal digits. */
export const md5 = (text: string) => forge.md.md5.create().update(text, 'utf8').digest().toHex();
