import { AppState } from 'react-native';
import { HomeActions, ImActions } from '#/actions';
import { onStale } from '#/net/connectivity';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';
import { shortenRetries } from '../../../test/timers';

const PHONE = '13800000011';
const signatures = async () => (await school.requests('usersig')).length;
const tell = (name: string) =>
  school.push(PHONE, { msgCode: '20016', msgBody: { group: { id: 'math', name: '' }, content: { start_time: name } } });
const isHeard = (name: string) =>
  readState(({ home }) => home.courseStuList.some(({ start_time }) => start_time === name));
/** Sends an event that shows in the store, as soon as somebody listens. */
async function hears(name = 'heard', limit = 2000) {
  for (const end = Date.now() + limit; Date.now() < end; await wait(10)) {
    await tell(name).catch(() => undefined);
    if (isHeard(name)) return true;
  }
  return false;
}

function study() {
  const course = { id: 'math', name: '高等数学', key: '1', role: 1, site_id: '1', created_at: '' };
  dispatch(HomeActions.setTeamStudentList([course]));
}

beforeEach(async () => {
  await startAs(PHONE);
  study();
});

test('hears events from the start of the channel to its stop', async () => {
  dispatch(ImActions.startListener());
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  expect(await signatures()).toBe(1);
  dispatch(ImActions.stopListener());
  expect(await hears('after the stop', 200)).toBe(false);
  dispatch(ImActions.startListener());
  expect(await hears('again')).toBe(true);
  expect(await signatures()).toBe(1);
});

test('of events that pour in, the last one counts', async () => {
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  for (const name of ['one', 'another', 'last']) await tell(name);
  await waitUntil(() => isHeard('last'));
});

test.each([
  ['no signature', ''],
  ['a broken one', '{"userID":'],
  ['one without its user', '{"userSig":"x"}'],
  ['one that no longer counts', '{"userID":"1004","userSig":"old"}'],
])('gets in where the device holds %s', async (_, user_sig) => {
  shortenRetries(3000);
  await storage.set({ user_sig });
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  expect(await storage.get('user_sig')).toContain('"userID":"1004"');
});

test.each([
  ['refused log-ins', () => school.im(PHONE, 'refuse', 3)],
  ['a lost line', () => school.im(PHONE, 'drop')],
  ['another client that took the place', () => school.im(PHONE, 'kicked')],
  ['an expired signature', () => school.im(PHONE, 'expired')],
])('comes back after %s, and says that events were missed, such as the end of a pick', async (what, happens) => {
  shortenRetries(3000);
  const missed = jest.fn();
  const forget = onStale(missed);
  const picked = () => readState(({ im }) => im.pickPerson);
  dispatch(ImActions.setIMPickPerson({ id: '1004' }));
  if (what === 'refused log-ins') await happens();
  dispatch(ImActions.startListener());
  expect(await hears('before')).toBe(true);
  if (what !== 'refused log-ins') {
    expect(picked()).toEqual({ id: '1004' });
    await happens();
  }
  expect(await hears('after')).toBe(true);
  expect(picked()).toEqual({});
  await waitUntil(() => missed.mock.calls.length);
  expect(missed).toHaveBeenCalledTimes(1);
  forget();
});

test.each([
  ['another client takes the place', 'kicked'],
  ['the line breaks', 'drop'],
  ['the signature expires', 'expired'],
] as const)('waits when %s again and again, until the user returns', async (_, event) => {
  dispatch(ImActions.startListener());
  expect(await hears('first')).toBe(true);
  await school.im(PHONE, event);
  expect(await hears('second')).toBe(true);
  await school.im(PHONE, event);
  expect(await hears('too soon', 300)).toBe(false);
  dispatch(ImActions.startListener());
  expect(await hears('third')).toBe(true);
});

test('without a signature the next start tries again', async () => {
  await school.fail('usersig', { drop: true });
  dispatch(ImActions.startListener());
  await waitUntil(async () => (await signatures()) === 2);
  expect(await hears('nothing', 200)).toBe(false);
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
});

test.each([
  ['the network', () => [false, true].forEach(setNetwork)],
  [
    'the user',
    () => jest.mocked(AppState.addEventListener).mock.calls.forEach(([, handler]) => void handler('active')),
  ],
])('listens again when %s returns, whatever covers the home tab', async (_, returns) => {
  await school.fail('usersig', { drop: true });
  await openApp();
  await waitUntil(async () => (await signatures()) === 2);
  push('courseSearch');
  await waitForIdle();
  study();
  returns();
  await waitUntil(async () => (await signatures()) === 3);
  expect(await hears()).toBe(true);
});

test('a signature that comes after the stop is not kept', async () => {
  await school.delay('usersig', 200);
  dispatch(ImActions.startListener());
  await waitUntil(async () => (await signatures()) === 1);
  dispatch(ImActions.stopListener());
  await wait(300);
  expect(await storage.get('user_sig')).toBeNull();
});
