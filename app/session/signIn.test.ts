import { storage } from '#/platform/storage';
import { resumeLogin, savaLoginInfo } from './signIn';

test('a sign-in whose time can not be read has ended', async () => {
  await savaLoginInfo({ access_token: 'a', refresh_token: 'r' }, true);
  expect(await resumeLogin()).toBe(true);
  await storage.set({ LOGIN_TIME: 'yesterday' });
  expect(await resumeLogin()).toBe(false);
  expect(await storage.get('access_token')).toBeNull();
});
