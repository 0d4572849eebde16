import AsyncStorage from '@react-native-async-storage/async-storage';
import { screen, userEvent } from '@testing-library/react-native';
import dayjs from 'dayjs';
import type { SchoolRecord } from '#/domain/school';
import { getCurrentSchoolApi } from '#/net/schools';
import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';
import { getRootState, getRouter, replace } from '#/session/navigation';
import { keptSchool, keptUser } from '#/session/records';
import { readState, session } from '#/session/session';
import { openApp, openScreens, startAs, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';

const WEEK = 7 * 24 * 60 * 60 * 1000;
const ago = (time: number) => dayjs(Date.now() - time).format('YYYY-MM-DD HH:mm:ss');

const keepSchool = async (change: Partial<SchoolRecord> = {}) =>
  keptSchool.write({
    school: { code: 'demo', name: '示范大学' },
    apis: (await getCurrentSchoolApi('demo')) ?? {},
    version: APP_VERSION,
    ...change,
  });

/** Opens the app and gives the screen that it decides for. */
async function firstScreen() {
  await openApp();
  return waitUntil(() => getRootState().routes?.find(({ name }) => name !== 'init')?.name);
}

const login = { access_token: 'token', SAVE_LOGIN_AUTH: '1', LOGIN_TIME: ago(1000) };
const review = JSON.stringify({ type: 'review', title: '评审空间' });

test.each([
  ['a remembered sign-in', {}, 'root', 'teaching'],
  ['a sign-in that was not to be remembered', { SAVE_LOGIN_AUTH: '0' }, 'signIn', ''],
  ['a sign-in of just a week ago', { LOGIN_TIME: ago(WEEK) }, 'signIn', ''],
  ['a sign-in of almost a week ago', { LOGIN_TIME: ago(WEEK - 60_000) }, 'root', 'teaching'],
  ['several spaces and none chosen', { need_select_space: '1' }, 'identitySelect', ''],
  ['several spaces and one chosen', { need_select_space: '1', select_space: review }, 'root', 'review'],
  ['a choice that cannot be read', { need_select_space: '1', select_space: '{' }, 'identitySelect', ''],
  ['a choice that is no longer needed', { need_select_space: '0', select_space: review }, 'root', 'teaching'],
])('%s leads on', async (_, stored, target, space) => {
  await keepSchool();
  await storage.set({ ...login, ...stored });
  expect(await firstScreen()).toBe(target);
  expect(session.isLogin).toBe(target !== 'signIn');
  if (space) expect(readState(({ home }) => home.selectSpace.type)).toBe(space);
  // An expired sign-in leaves nothing behind.
  expect(await storage.get('access_token')).toBe(target === 'signIn' ? null : 'token');
});

test('without a token somebody has to sign in, but nothing is forgotten', async () => {
  await keepSchool();
  await storage.set({ SAVE_LOGIN_AUTH: '1', LOGIN_TIME: login.LOGIN_TIME });
  expect(await firstScreen()).toBe('signIn');
  expect(await storage.get('LOGIN_TIME')).toBe(login.LOGIN_TIME);
});

test('the first start asks for a school', async () => {
  expect(await firstScreen()).toBe('schoolSelect');
});

test('whoever comes to sign up chooses a school first', async () => {
  await openApp();
  await screen.findByText('示范大学');
  replace('init', { opened: '/signUp' });
  await waitUntil(() => 'next' in (getRouter().params ?? {}));
  await userEvent.press(await screen.findByText('示范大学'));
  await screen.findByText('已有账户？');
});

test.each([
  ['teaching', 'root,course', 1],
  ['review', 'root', 0],
])('the address of the courses opens them above the tabs in the %s space alone', async (type, screens, questions) => {
  // The courses are asked for: a token that the school doesn't know would end the sign-in.
  await startAs('13800000001');
  await storage.set({ need_select_space: '1', select_space: JSON.stringify({ type, title: type }) });
  expect(await firstScreen()).toBe('root');
  replace('init', { opened: '/course' });
  await waitUntil(() => openScreens() === screens);
  await waitForIdle();
  expect(openScreens()).toBe(screens);
  // Sent before the page stood, which then took the answer.
  expect(await school.requests('teacher/groups')).toHaveLength(questions);
  expect(await screen.findByRole('tab', { name: '首页', includeHiddenElements: true })).toBeTruthy();
});

test('after an update of the app the addresses of the school are fetched again', async () => {
  await keepSchool({ version: '0.9', apis: { baseApi: 'http://old.example/' } });
  expect(await firstScreen()).toBe('signIn');
  expect(await keptSchool.read()).toMatchObject({ version: APP_VERSION, apis: await getCurrentSchoolApi('demo') });
});

test('when they cannot be had, another school may be chosen and the old record stays', async () => {
  await keepSchool({ version: '0.9' });
  await school.fail('app-context', { body: { success: false, code: 500, message: '-' } });
  await storage.set(login);
  expect(await firstScreen()).toBe('schoolSelect');
  await waitForToast('检测本地服务异常，请重新选择学校登录');
  expect(await keptSchool.read()).toMatchObject({ version: '0.9' });

  // Whoever chooses one has to sign in there: it is not told how they were known to the other.
  await userEvent.press(await screen.findByText('示范大学'));
  await screen.findByPlaceholderText('请输入密码');
  const [asked] = await waitUntil(async () => {
    const requests = await school.requests('user/keyStr');
    return requests.length && requests;
  });
  expect(asked?.headers.authorization).toBe('Bearer null');
});

test('a device whose storage fails still comes to a screen that can be used', async () => {
  await keepSchool();
  jest.mocked(AsyncStorage.getItem).mockRejectedValueOnce(new Error('broken'));
  expect(await firstScreen()).toBe('schoolSelect');
});

test('without a network the app still knows who is signed in', async () => {
  await keepSchool();
  await storage.set(login);
  await keptUser.write({ id: '1001', nickname: '王老师' });
  await school.fail('currentUserInfo', { drop: true });
  expect(await firstScreen()).toBe('root');
  expect(readState(({ auth }) => auth.user)).toEqual({ id: '1001', nickname: '王老师' });
});
