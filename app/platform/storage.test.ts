/*
 * Checks the promises of `storage` that rest on its queue, where calls run one after the other
 * even if nobody awaits them, and that long secrets survive.
 */
import { storage } from './storage';
import { wait } from './wait';

test('a read sees every write that was called before it', async () => {
  void storage.set({ access_token: 'old', LOGIN_TIME: 'old' });
  void storage.set({ access_token: 'new' });
  const read = Promise.all([storage.get('access_token'), storage.get('LOGIN_TIME')]);
  // Queued behind both reads, which therefore still find the values.
  void storage.remove('access_token', 'LOGIN_TIME');
  expect(await read).toEqual(['new', 'old']);
  expect(await storage.get('access_token')).toBeNull();
});

test('a value that is still pending is written before a later one', async () => {
  // The second `set` starts only when this one has finished; otherwise "earlier" would be written
  // last and win.
  void storage.set({ LOGIN_TIME: wait(20).then(() => 'earlier') });
  void storage.set({ LOGIN_TIME: 'later' });
  expect(await storage.get('LOGIN_TIME')).toBe('later');
});

test('a secret may exceed the size limit of the secure store, and become shorter later', async () => {
  // Each character takes three bytes in UTF-8, which makes 4500.
  const long = '密'.repeat(1500);
  await storage.set({ LOGIN_AUTH: long });
  expect(await storage.get('LOGIN_AUTH')).toBe(long);
  await storage.set({ LOGIN_AUTH: '短' });
  expect(await storage.get('LOGIN_AUTH')).toBe('短');
});

test('parallel calls of getOrCreate get the same value', async () => {
  // The first call has stored "a" before the second one reads, so "b" is never created.
  const ids = await Promise.all(['a', 'b'].map((id) => storage.getOrCreate('DEVICE_ID', () => id)));
  expect(ids).toEqual(['a', 'a']);
});
