import { storage } from './storage';
import { wait } from './wait';

test('a read sees every write that was asked for before it', async () => {
  void storage.set({ access_token: 'old', LOGIN_TIME: 'old' });
  void storage.set({ access_token: 'new' });
  const read = Promise.all([storage.get('access_token'), storage.get('LOGIN_TIME')]);
  void storage.remove('access_token', 'LOGIN_TIME');
  expect(await read).toEqual(['new', 'old']);
  expect(await storage.get('access_token')).toBeNull();
});

test('a text that is still on its way keeps its place before a later one', async () => {
  void storage.set({ LOGIN_TIME: wait(20).then(() => 'earlier') });
  void storage.set({ LOGIN_TIME: 'later' });
  expect(await storage.get('LOGIN_TIME')).toBe('later');
});

test('a secret may be longer than the phone takes at once, and shorter later', async () => {
  const long = '密'.repeat(1500);
  await storage.set({ LOGIN_AUTH: long });
  expect(await storage.get('LOGIN_AUTH')).toBe(long);
  await storage.set({ LOGIN_AUTH: '短' });
  expect(await storage.get('LOGIN_AUTH')).toBe('短');
});

test('two who need the same new text get one', async () => {
  const ids = await Promise.all(['a', 'b'].map((id) => storage.getOrMake('DEVICE_ID', () => id)));
  expect(ids).toEqual(['a', 'a']);
});
