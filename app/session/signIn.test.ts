import { storage } from '#/platform/storage';
import { resumeLogin, savaLoginInfo } from './signIn';

test('a sign-in whose time can not be read has ended', async () => {
  await savaLoginInfo({ access_token: 'a', refresh_token: 'r' }, true);
  expect(await resumeLogin()).toBe(true);
  await storage.set({ LOGIN_TIME: 'yesterday' });
  expect(await resumeLogin()).toBe(false);
  expect(await storage.get('access_token')).toBeNull();
});

test.each([
  ['a remembered sign-in holds', { access_token: 'a', refresh_token: 'b' }, true, true],
  ['any other one ends with the app', { access_token: 'a', refresh_token: 'b' }, false, false],
  ['an answer without both tokens is none', { access_token: 'a' }, true, false],
])('%s', async (_, tokens, remember, fresh) => {
  await savaLoginInfo(tokens, remember);
  expect(await resumeLogin()).toBe(fresh);
});
