/*
 * Checks that the browser's encryption and the library's share one format, and that a text which
 * can't be decrypted gives `undefined` instead of an exception.
 */
import * as cipher from './cipher';
import * as browser from './encryption.web';

/**
 * 64 hexadecimal digits, which `keyOf` turns into 32 bytes.
 */
const KEY = 'a1'.repeat(32);
const TEXT = JSON.stringify({ realname: '王建国', bio: '密'.repeat(5000) });

test('the browser and the library decrypt what the other one has encrypted', async () => {
  expect(await browser.decrypt(cipher.encrypt(TEXT, KEY) ?? '', KEY)).toBe(TEXT);
  expect(cipher.decrypt((await browser.encrypt(TEXT, KEY)) ?? '', KEY)).toBe(TEXT);
});

test('a browser decrypts nothing that was changed or encrypted with another key', async () => {
  // Keeps the failures expected here, which `logErrors` prints, out of the output.
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const encrypted = (await browser.encrypt(TEXT, KEY)) ?? '';
  expect(await browser.decrypt(`${encrypted.slice(4)}AAAA`, KEY)).toBeUndefined();
  expect(await browser.decrypt(encrypted, 'b2'.repeat(32))).toBeUndefined();
});
