const IV_BYTES = 12;
const TAG_BYTES = 16;

export const toText = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
export const toBytes = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));

const keyOf = (digits: string) => {
  const bytes = Uint8Array.from(digits.match(/../g) ?? [], (byte) => Number.parseInt(byte, 16));
  return crypto.subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt', 'decrypt']);
};

async function logErrors<T>(work: () => Promise<T>) {
  try {
    return await work();
  } catch (error) {
    console.error('seal', error);
  }
}

/** Web Crypto is fast and needs no loading. It appends the tag to the text; `cipher.ts` expects it before the text. */
const webCrypto = {
  encrypt: (text: string, key: string) =>
    logErrors(async () => {
      const iv = crypto.getRandomValues(new Uint8Array(IV_BYTES));
      const body = await crypto.subtle.encrypt(
        { name: 'AES-GCM', iv },
        await keyOf(key),
        new TextEncoder().encode(text),
      );
      const [encrypted, tag] = [
        new Uint8Array(body, 0, body.byteLength - TAG_BYTES),
        new Uint8Array(body, body.byteLength - TAG_BYTES),
      ];
      return toText(new Uint8Array([...iv, ...tag, ...encrypted]));
    }),
  decrypt: (encrypted: string, key: string) =>
    logErrors(async () => {
      const bytes = toBytes(encrypted);
      const start = IV_BYTES + TAG_BYTES;
      const [iv, tag, text] = [bytes.slice(0, IV_BYTES), bytes.slice(IV_BYTES, start), bytes.slice(start)];
      const body = new Uint8Array([...text, ...tag]);
      return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await keyOf(key), body));
    }),
};

/**
 * Web Crypto exists only on https and localhost. If the library fails to load, that is thrown, unlike an unreadable
 * text.
 */
const library: typeof webCrypto = {
  encrypt: async (text, key) => (await import('./cipher')).encrypt(text, key),
  decrypt: async (encrypted, key) => (await import('./cipher')).decrypt(encrypted, key),
};

export const { encrypt, decrypt } = globalThis.crypto?.subtle ? webCrypto : library;
