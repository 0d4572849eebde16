/*
 * Checks that `cipher` and the browser's version open each other's sealed texts, and that the
 * browser's gives `undefined` for a changed text or another key.
 */
import * as cipher from './cipher';
import * as browser from './seal.web';

const KEY = 'a1'.repeat(32);
const TEXT = JSON.stringify({ realname: '王建国', bio: '密'.repeat(5000) });

test('what one way of encrypting has sealed, the other one opens', async () => {
  expect(await browser.unseal(cipher.seal(TEXT, KEY) ?? '', KEY)).toBe(TEXT);
  expect(cipher.unseal((await browser.seal(TEXT, KEY)) ?? '', KEY)).toBe(TEXT);
});

test('a browser opens nothing that was changed or sealed with another key', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const sealed = (await browser.seal(TEXT, KEY)) ?? '';
  // Four characters go at the front and four come at the end, so the length stays.
  expect(await browser.unseal(`${sealed.slice(4)}AAAA`, KEY)).toBeUndefined();
  expect(await browser.unseal(sealed, 'b2'.repeat(32))).toBeUndefined();
});
