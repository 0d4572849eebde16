const IV = 12;
const TAG = 16;

export const toText = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
export const toBytes = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));

const keyOf = (digits: string) => {
  const bytes = Uint8Array.from(digits.match(/../g) ?? [], (byte) => Number.parseInt(byte, 16));
  return crypto.subtle.importKey('raw', bytes, 'AES-GCM', false, ['encrypt', 'decrypt']);
};

async function attempt<T>(work: () => Promise<T>) {
  try {
    return await work();
  } catch (error) {
    console.error('seal', error);
  }
}

/** The browser's own cipher is fast, and there from the start. It puts the tag behind the text, where `cipher.ts` has it before. */
const own = {
  encrypt: (text: string, key: string) =>
    attempt(async () => {
      const iv = crypto.getRandomValues(new Uint8Array(IV));
      const body = await crypto.subtle.encrypt(
        { name: 'AES-GCM', iv },
        await keyOf(key),
        new TextEncoder().encode(text),
      );
      const [sealed, tag] = [
        new Uint8Array(body, 0, body.byteLength - TAG),
        new Uint8Array(body, body.byteLength - TAG),
      ];
      return toText(new Uint8Array([...iv, ...tag, ...sealed]));
    }),
  decrypt: (sealed: string, key: string) =>
    attempt(async () => {
      const bytes = toBytes(sealed);
      const [iv, tag, text] = [bytes.slice(0, IV), bytes.slice(IV, IV + TAG), bytes.slice(IV + TAG)];
      const body = new Uint8Array([...text, ...tag]);
      return new TextDecoder().decode(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await keyOf(key), body));
    }),
};

/** Browsers encrypt only on https and on localhost. A file that does not come is an error, not a text that can't be read. */
const loaded: typeof own = {
  encrypt: async (text, key) => (await import('./cipher')).encrypt(text, key),
  decrypt: async (sealed, key) => (await import('./cipher')).decrypt(sealed, key),
};

export const { encrypt, decrypt } = globalThis.crypto?.subtle ? own : loaded;
