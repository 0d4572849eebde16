import { record } from '#/domain/read';
import { storage } from '#/platform/storage';
import { startFlows } from '../../test/app';
import { keptDraft, keptSchool, keptUser } from './records';

const school = { school: { code: 'demo', name: '示范大学' }, apis: { baseApi: 'https://demo.edu/' }, version: '1.0.0' };

test('the device keeps records that nobody else can read', async () => {
  await Promise.all([keptSchool.write(school), keptUser.write({ id: '1001', realname: '王建国' })]);
  expect(await keptSchool.read()).toEqual(school);
  expect(await keptUser.read()).toEqual({ id: '1001', realname: '王建国' });
  expect(await storage.get('SCHOOL_INFO')).not.toMatch(/demo|示范/);
});

test.each([
  ['was never written', () => storage.remove('SCHOOL_INFO')],
  ['was damaged', async () => storage.set({ SCHOOL_INFO: `${(await storage.get('SCHOOL_INFO'))?.slice(4)}AAAA` })],
  ['comes from another installation', () => storage.set({ RECORD_KEY: 'a1'.repeat(32) })],
])('a record that %s counts as absent', async (_, spoil) => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await keptSchool.write(school);
  await spoil();
  expect(await keptSchool.read()).toBeNull();
});

test('a long text in a draft is written once, and goes with it', async () => {
  await startFlows();
  const [first, second] = ['一', '二'].map((letter) => letter.repeat(5000));
  const draft = keptDraft('note', record({}, {}));
  const places = () => storage.names('LONG:');
  await draft.write({ base: first, words: '我' });
  const [place = ''] = await places();
  const written = await storage.get(place);
  await draft.write({ base: first, words: '我们' });
  expect([await places(), await storage.get(place)]).toEqual([[place], written]);
  expect(await keptDraft('note', record({}, {})).read()).toEqual({ base: first, words: '我们' });
  await draft.write({ base: second });
  expect(await places()).toHaveLength(1);
  expect(await draft.read()).toEqual({ base: second });
  await draft.remove();
  expect(await places()).toEqual([]);
});

test('a record that an odd answer spoilt heals when it is read', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  const spoilt = (user: object) => keptUser.write(user as { id: string });
  await spoilt({ id: 1001, avatar: {}, schools: null, manageSpaces: [null], realname: '王建国' });
  expect(await keptUser.read()).toStrictEqual({ id: '1001', realname: '王建国' });
  await spoilt({ realname: '王建国' });
  expect(await keptUser.read()).toBeNull();
});
