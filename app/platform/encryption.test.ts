import * as cipher from './cipher';
import * as browser from './encryption.web';

const KEY = 'a1'.repeat(32);
const TEXT = JSON.stringify({ realname: '王建国', bio: '密'.repeat(5000) });

test('what one way of encrypting has sealed, the other one opens', async () => {
  expect(await browser.decrypt(cipher.encrypt(TEXT, KEY) ?? '', KEY)).toBe(TEXT);
  expect(cipher.decrypt((await browser.encrypt(TEXT, KEY)) ?? '', KEY)).toBe(TEXT);
});

test('a browser opens nothing that was changed or sealed with another key', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const sealed = (await browser.encrypt(TEXT, KEY)) ?? '';
  expect(await browser.decrypt(`${sealed.slice(4)}AAAA`, KEY)).toBeUndefined();
  expect(await browser.decrypt(sealed, 'b2'.repeat(32))).toBeUndefined();
});
