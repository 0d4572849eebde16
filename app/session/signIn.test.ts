/*
 * Stores sign-ins with savaLoginInfo and checks whether resumeLogin accepts them.
 */
import { storage } from '#/platform/storage';
import { resumeLogin, savaLoginInfo } from './signIn';

test('a sign-in with an invalid time has expired', async () => {
  await savaLoginInfo({ access_token: 'a', refresh_token: 'r' }, true);
  expect(await resumeLogin()).toBe(true);
  // Only the time changes and the tokens stay, so the refusal comes from hasFreshLogin. The
  // missing access token then shows that clearStorage ran.
  await storage.set({ LOGIN_TIME: 'yesterday' });
  expect(await resumeLogin()).toBe(false);
  expect(await storage.get('access_token')).toBeNull();
});

test.each([
  ['a remembered sign-in can be resumed', { access_token: 'a', refresh_token: 'b' }, true, true],
  ['a sign-in that is not remembered can not', { access_token: 'a', refresh_token: 'b' }, false, false],
  ['a response without both tokens is ignored', { access_token: 'a' }, true, false],
])('%s', async (_, tokens, remember, isResumed) => {
  await savaLoginInfo(tokens, remember);
  expect(await resumeLogin()).toBe(isResumed);
});
