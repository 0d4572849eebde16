/*
 * Checks stored records and drafts through their own read functions and in the raw storage
 * entries. A draft's name comes from the session's user and school at the moment `storedDraft` is
 * called, so the order of sign-in, school change and call decides which entry is meant. The other
 * records have fixed names.
 */
import { AuthActions } from '#/actions';
import { record } from '#/domain/read';
import { storage } from '#/platform/storage';
import { startFlows } from '../../test/app';
import { hasDrafts, storedDraft, storedSchool, storedUser } from './records';
import { saveCurrentSchool } from './school';
import { dispatch } from './session';

const school = { school: { code: 'demo', name: '示范大学' }, apis: { baseApi: 'https://demo.edu/' }, version: '1.0.0' };

test('records are stored encrypted', async () => {
  await Promise.all([storedSchool.write(school), storedUser.write({ id: '1001', realname: '王建国' })]);
  expect(await storedSchool.read()).toEqual(school);
  expect(await storedUser.read()).toEqual({ id: '1001', realname: '王建国' });
  expect(await storage.get('SCHOOL_INFO')).not.toMatch(/demo|示范/);
});

// Each case breaks the read at another point: no text, a text without its first four characters,
// or a key that did not encrypt it.
test.each([
  ['was removed', () => storage.remove('SCHOOL_INFO')],
  ['was damaged', async () => storage.set({ SCHOOL_INFO: `${(await storage.get('SCHOOL_INFO'))?.slice(4)}AAAA` })],
  ['comes from another installation', () => storage.set({ RECORD_KEY: 'a1'.repeat(32) })],
])('a record that %s counts as missing', async (_, damage) => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await storedSchool.write(school);
  await damage();
  expect(await storedSchool.read()).toBeNull();
});

test('a long text of a draft is written only once, and removed with the draft', async () => {
  await startFlows();
  const [first, second] = ['一', '二'].map((letter) => letter.repeat(5000));
  const draft = storedDraft('note', record({}, {}));
  const places = () => storage.names('LONG:');
  await draft.write({ base: first, words: '我' });
  const [place = ''] = await places();
  const written = await storage.get(place);
  // The draft object remembers the key of each long text, so the 5000 unchanged characters keep
  // their entry and only the main record is written again.
  await draft.write({ base: first, words: '我们' });
  expect([await places(), await storage.get(place)]).toEqual([[place], written]);
  // A new object has no such memory and has to find the long text by its prefix.
  expect(await storedDraft('note', record({}, {})).read()).toEqual({ base: first, words: '我们' });
  // The old text's entry goes only after the main record points to the new one.
  await draft.write({ base: second });
  expect(await places()).toHaveLength(1);
  expect(await draft.read()).toEqual({ base: second });
  await draft.remove();
  expect(await places()).toEqual([]);
});

test('drafts wait for their school; those of earlier versions for the one that was chosen then', async () => {
  await startFlows();
  const [draft, reader] = ['DRAFT:1001:texts', record({}, {})];
  await Promise.all([storedSchool.write(school), storage.set({ [draft]: 'earlier' })]);
  dispatch(AuthActions.setUser({ id: '1001' }));
  await saveCurrentSchool({ ...school, school: { code: 'other', name: '其他机构' } });
  // Names now begin with `DRAFT:1001@other:`, which `DRAFT:1001:texts` does not match.
  expect(await hasDrafts()).toBe(false);
  await storedDraft('texts', reader).write({ words: '我' });
  await saveCurrentSchool(school);
  expect([await hasDrafts(), await storage.get(draft)]).toEqual([true, 'earlier']);
});

test('invalid fields of a stored record are dropped when it is read', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  const store = (user: object) => storedUser.write(user as { id: string });
  await store({ id: 1001, avatar: {}, schools: null, manageSpaces: [null], realname: '王建国' });
  expect(await storedUser.read()).toStrictEqual({ id: '1001', realname: '王建国' });
  // A bad optional field is dropped alone, but without an id the whole record counts as missing.
  await store({ realname: '王建国' });
  expect(await storedUser.read()).toBeNull();
});
