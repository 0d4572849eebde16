/*
 * Drives the message channel through the store's start and stop actions, against a fake school
 * server that can push events, break connections and fail signature requests. Whether a connection
 * works is seen from outside: an event for one course is pushed, and its name has to turn up in
 * the student's course list. The number of signature requests tells if a stored signature was
 * reused or a new one was needed. Before each test, a user is signed in and that course put in the
 * list.
 */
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
import { fixRandom, shortenRetries } from '../../../test/timers';

const PHONE = '13800000011';
const signatures = async () => (await school.requests('usersig')).length;
/**
 * The name travels as start_time, which makes one event distinguishable from the next in the
 * store.
 */
const tell = (name: string) =>
  school.push(PHONE, { msgCode: '20016', msgBody: { group: { id: 'math', name: '' }, content: { start_time: name } } });
const isHeard = (name: string) =>
  readState(({ home }) => home.courseStuList.some(({ start_time }) => start_time === name));
/** Sends an event until it shows in the store. */
async function hears(name = 'heard', limit = 2000) {
  // A push that fails counts as not heard yet and is repeated. A name already in the list would
  // count at once, so each call within a test needs its own.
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

test('receives events from the start of the channel to its stop', async () => {
  dispatch(ImActions.startListener());
  // The second start only makes the open connection retry, so one signature request is expected
  // below.
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  expect(await signatures()).toBe(1);
  dispatch(ImActions.stopListener());
  expect(await hears('after the stop', 200)).toBe(false);
  dispatch(ImActions.startListener());
  expect(await hears('again')).toBe(true);
  // The new connection reads the signature that the first one stored, so the count stays at 1.
  expect(await signatures()).toBe(1);
});

test('after a burst of events, the last one counts', async () => {
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  // The events that closely follow a delivered one are held back and dispatched together, in
  // order. Each overwrites start_time, so only the last is sure to be seen.
  for (const name of ['one', 'another', 'last']) await tell(name);
  await waitUntil(() => isHeard('last'));
});

// The first three are discarded on reading, so the first log-in already requests a signature. The
// expired one is complete and gets tried before it is replaced.
test.each([
  ['no signature', ''],
  ['a broken one', '{"userID":'],
  ['one without its user', '{"userSig":"x"}'],
  ['an expired one', '{"userID":"1004","userSig":"old"}'],
])('logs in when the device has stored %s', async (_, user_sig) => {
  shortenRetries(3000);
  await storage.set({ user_sig });
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  expect(await storage.get('user_sig')).toContain('"userID":"1004"');
});

test.each([
  ['refused log-ins', () => school.im(PHONE, 'refuse', 3)],
  ['a lost connection', () => school.im(PHONE, 'drop')],
  ['a log-in of another client', () => school.im(PHONE, 'kicked')],
  ['an expired signature', () => school.im(PHONE, 'expired')],
])(
  'reconnects after %s, and reports that events may have been missed, such as the end of a pick',
  async (what, happens) => {
    shortenRetries(3000);
    const missed = jest.fn();
    const forget = onStale(missed);
    const picked = () => readState(({ im }) => im.pickPerson);
    dispatch(ImActions.setIMPickPerson({ id: '1004' }));
    // Refusals have to be set up before the first log-in. They make even that one count as a
    // return, so the pick is already cleared by then.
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
  },
);

test.each([
  ['another client logs in', 'kicked'],
  ['the connection breaks', 'drop'],
  ['the signature expires', 'expired'],
] as const)('waits before reconnecting when %s repeatedly, until the user returns', async (_, event) => {
  dispatch(ImActions.startListener());
  expect(await hears('first')).toBe(true);
  await school.im(PHONE, event);
  expect(await hears('second')).toBe(true);
  await school.im(PHONE, event);
  // After being kicked out, the first return has no delay, but the second within a minute waits
  // 3000 ms, so 300 ms must stay silent. The start then skips the wait.
  expect(await hears('too soon', 300)).toBe(false);
  dispatch(ImActions.startListener());
  expect(await hears('third')).toBe(true);
});

test('asks for a signature until there is one, at the start and when it has expired', async () => {
  shortenRetries();
  await school.fail('usersig', { drop: true, times: 4 });
  dispatch(ImActions.startListener());
  expect(await hears()).toBe(true);
  // While requests fail, the old signature is kept but stays marked as stale, so the next log-in
  // asks again.
  await school.fail('usersig', { drop: true, times: 4 });
  await school.im(PHONE, 'expired');
  expect(await hears('again')).toBe(true);
});

test('without a signature the next start tries again at once', async () => {
  await school.fail('usersig', { drop: true, times: 4 });
  dispatch(ImActions.startListener());
  await waitUntil(async () => (await signatures()) === 4);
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
])('reconnects when %s returns, whatever screen is open', async (_, returns) => {
  fixRandom();
  await school.fail('usersig', { drop: true, times: 4 });
  await openApp();
  // All four failures must be used up first, so that the fifth request is the one caused by the
  // return.
  await waitUntil(async () => (await signatures()) === 4);
  push('courseSearch');
  await waitForIdle();
  study();
  returns();
  await waitUntil(async () => (await signatures()) === 5);
  expect(await hears()).toBe(true);
});

test('a signature that arrives after the stop is not stored', async () => {
  await school.delay('usersig', 200);
  dispatch(ImActions.startListener());
  // The stop has to fall between the request and its delayed answer. The 300 ms afterwards let the
  // 200 ms answer arrive before storage is checked.
  await waitUntil(async () => (await signatures()) === 1);
  dispatch(ImActions.stopListener());
  await wait(300);
  expect(await storage.get('user_sig')).toBeNull();
});
