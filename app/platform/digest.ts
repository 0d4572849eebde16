import forge from 'node-forge/lib/forge';
import 'node-forge/lib/md5';

/** The digest that the servers expect, in hexadecimal digits. Not for secrets. */
export const md5 = (text: string) => forge.md.md5.create().update(text, 'utf8').digest().toHex();
