/*
 * Starts the app against prepared storage and checks which screen takes the place of `init`. The
 * tests write the school, the sign-in and the space before they call `firstScreen`, because the
 * start-up page reads these records while it opens. Some tests then hand an address to `init` by
 * hand, as a browser would at the start. The rest change the app version or make a request or the
 * storage fail, and check what is kept on the device.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { screen, userEvent } from '@testing-library/react-native';
import dayjs from 'dayjs';
import type { SchoolRecord } from '#/domain/school';
import { getCurrentSchoolApi } from '#/net/schools';
import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';
import { getRootState, getRouter, replace } from '#/session/navigation';
import { storedSchool, storedUser } from '#/session/records';
import { readState, session } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';

const WEEK = 7 * 24 * 60 * 60 * 1000;
/**
 * Formats the moment `time` milliseconds back in the form that LOGIN_TIME has in these tests.
 * Milliseconds are cut off, so the result is never later than the moment meant.
 */
const ago = (time: number) => dayjs(Date.now() - time).format('YYYY-MM-DD HH:mm:ss');

/**
 * By default the record is one that the start-up page enters without a request: the version equals
 * APP_VERSION and the addresses are those of the demo school. `change` replaces whole fields, so
 * `{ version: '0.9' }` alone sends the start down the branch that fetches the addresses.
 */
const storeSchool = async (change: Partial<SchoolRecord> = {}) =>
  storedSchool.write({
    school: { code: 'demo', name: '示范大学' },
    apis: (await getCurrentSchoolApi('demo')) ?? {},
    version: APP_VERSION,
    ...change,
  });

/** Opens the app and returns the name of the first screen. */
async function firstScreen() {
  await openApp();
  // The start-up page replaces `init`, so the first route with another name is the screen it
  // chose. While there is only `init`, or no state yet, the result is undefined and the wait goes
  // on.
  return waitUntil(() => getRootState().routes?.find(({ name }) => name !== 'init')?.name);
}

/**
 * A remembered sign-in, one second old when the file loads. The cases below override single keys
 * of it.
 */
const login = { access_token: 'token', SAVE_LOGIN_AUTH: '1', LOGIN_TIME: ago(1000) };
const review = JSON.stringify({ type: 'review', title: '评审空间' });

// The ages are computed when the file loads, so `ago(WEEK)` is a full week or slightly more by the
// time the app reads it. The other case keeps a minute in hand for the seconds that pass while
// earlier cases run.
test.each([
  ['a remembered sign-in', {}, 'root', 'teaching'],
  ['a sign-in that was not to be remembered', { SAVE_LOGIN_AUTH: '0' }, 'signIn', ''],
  ['a sign-in of just a week ago', { LOGIN_TIME: ago(WEEK) }, 'signIn', ''],
  ['a sign-in of almost a week ago', { LOGIN_TIME: ago(WEEK - 60_000) }, 'root', 'teaching'],
  ['several spaces and none chosen', { need_select_space: '1' }, 'identitySelect', ''],
  ['several spaces and one chosen', { need_select_space: '1', select_space: review }, 'root', 'review'],
  ['a choice that cannot be read', { need_select_space: '1', select_space: '{' }, 'identitySelect', ''],
  ['a choice that is no longer needed', { need_select_space: '0', select_space: review }, 'root', 'teaching'],
])('with %s the app starts with the right screen', async (_, stored, target, space) => {
  await storeSchool();
  await storage.set({ ...login, ...stored });
  expect(await firstScreen()).toBe(target);
  // `identitySelect` counts as signed in too, because the sign-in is resumed before the space is
  // looked at.
  expect(session.isLogin).toBe(target !== 'signIn');
  // An empty `space` marks the cases that stop before a space is put into the state, so there is
  // nothing to compare.
  if (space) expect(readState(({ home }) => home.selectSpace.type)).toBe(space);
  // An expired sign-in is removed from the device.
  expect(await storage.get('access_token')).toBe(target === 'signIn' ? null : 'token');
});

test('without a token the app asks for a sign-in, and removes nothing from the device', async () => {
  await storeSchool();
  await storage.set({ SAVE_LOGIN_AUTH: '1', LOGIN_TIME: login.LOGIN_TIME });
  expect(await firstScreen()).toBe('signIn');
  expect(await storage.get('LOGIN_TIME')).toBe(login.LOGIN_TIME);
});

test('the first start asks for a school', async () => {
  expect(await firstScreen()).toBe('schoolSelect');
});

test('the address of the sign-up screen opens it once a school is chosen', async () => {
  await openApp();
  await screen.findByText('示范大学');
  replace('init', { opened: '/signUp' });
  // Both school lists show the same name. Pressing it before the new list has its `next` parameter
  // could choose the school in the first list, which doesn't lead to the sign-up screen.
  await waitUntil(() => 'next' in (getRouter().params ?? {}));
  await userEvent.press(await screen.findByText('示范大学'));
  await screen.findByText('已有账户？');
});

// In the review space `/course` neither opens nor prefetches, since both check for the teaching
// space. `/ModifyPass` names a screen that is not in the table of screens an address may open.
test.each([
  ['/course', 'teaching', 'root,course', 1],
  ['/course', 'review', 'root', 0],
  // Would set a new password without the old one.
  ['/ModifyPass', 'teaching', 'root', 0],
])('the address %s in the %s space opens: %s', async (opened, type, screens, requests) => {
  // With a real sign-in: the request for the courses would end one whose token the server doesn't know.
  await startAs('13800000001');
  await storage.set({ need_select_space: '1', select_space: JSON.stringify({ type, title: type }) });
  await storedUser.write({ id: '1001' });
  expect(await firstScreen()).toBe('root');
  replace('init', { opened });
  await waitUntil(() => openScreenNames() === screens);
  await waitForIdle();
  // Checked again once the app is idle, so that a screen that opens late is noticed as well.
  expect(openScreenNames()).toBe(screens);
  // Prefetched: the page takes that response and sends no request of its own.
  expect(await school.requests('teacher/groups')).toHaveLength(requests);
  // The tabs lie below the course list there, which hides them from a normal query by role.
  expect(await screen.findByRole('tab', { name: '首页', includeHiddenElements: true })).toBeTruthy();
});

test("after an update of the app the addresses of the school's services are fetched again", async () => {
  // The stored addresses are not empty, so only the different version can cause the fetch.
  await storeSchool({ version: '0.9', apis: { baseApi: 'http://old.example/' } });
  expect(await firstScreen()).toBe('signIn');
  expect(await storedSchool.read()).toMatchObject({ version: APP_VERSION, apis: await getCurrentSchoolApi('demo') });
});

test('if these addresses can not be fetched, the app asks for a school and keeps the stored record', async () => {
  await storeSchool({ version: '0.9' });
  // Must come after `storeSchool`, which asks for the addresses of the school itself.
  await school.fail('app-context', { body: { success: false, code: 500, message: '-' } });
  await storage.set(login);
  expect(await firstScreen()).toBe('schoolSelect');
  await waitForToast('检测本地服务异常，请重新选择学校登录');
  expect(await storedSchool.read()).toMatchObject({ version: '0.9' });

  // The new school must not get the token of the old one.
  await userEvent.press(await screen.findByText('示范大学'));
  await screen.findByPlaceholderText('请输入密码');
  const [received] = await waitUntil(async () => {
    const requests = await school.requests('user/keyStr');
    return requests.length && requests;
  });
  // A token of null becomes the text `null` in the header. If the stored sign-in had been taken
  // over, this would read `Bearer token`.
  expect(received?.headers.authorization).toBe('Bearer null');
});

test('if the storage fails, the app asks for a school', async () => {
  await storeSchool();
  jest.mocked(AsyncStorage.getItem).mockRejectedValueOnce(new Error('broken'));
  expect(await firstScreen()).toBe('schoolSelect');
});

test('without a network the user comes from the storage', async () => {
  await storeSchool();
  await storage.set(login);
  await storedUser.write({ id: '1001', nickname: '王老师' });
  await school.fail('currentUserInfo', { drop: true });
  expect(await firstScreen()).toBe('root');
  expect(readState(({ auth }) => auth.user)).toEqual({ id: '1001', nickname: '王老师' });
});
