import forge from 'node-forge/lib/forge';
import 'node-forge/lib/rsa';
import { getRandomValues } from './random';

export { md5 } from './digest';

const { decode64, encode64, encodeUtf8 } = forge.util;

/**
 * RSA with PKCS #1 v1.5 padding, as Base64. The padding is made here because the library would use `Math.random` for it
 * on phones.
 */
export function encryptRsa(text: string, publicKey: string) {
  const der = decode64(publicKey.replace(/-----[^-]+-----|\s/g, ''));
  const key = forge.pki.publicKeyFromAsn1(forge.asn1.fromDer(der)) as forge.pki.rsa.PublicKey;
  const data = encodeUtf8(text);
  const length = Math.ceil(key.n.bitLength() / 8) - data.length - 3;
  if (length < 8) throw new Error('too long for the key');
  // A zero would end the padding.
  const padding = String.fromCharCode(...getRandomValues(new Uint8Array(length)).map((byte) => (byte % 255) + 1));
  return encode64(key.encrypt(`\0\x02${padding}\0${data}`, 'RAW'));
}
