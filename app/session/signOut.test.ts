/*
 * Signs out or changes the school over a storage filled by keepAll, then checks which keys survive
 * and whether the app restarts. loginOut returns before its promises settle, so its tests wait for
 * a call of the mocked reloadAppAsync, or for idle, before they look at the storage.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { reloadAppAsync } from 'expo';
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { takeNotice } from '#/platform/notice';
import { storage } from '#/platform/storage';
import { openApp, startAs, startFlows, waitForIdle, waitUntil } from '../../test/app';
import { shortenTimeouts } from '../../test/timers';
import { dispatch, readState, session } from './session';
import { changeAppEnv, loginOut } from './signOut';

const OF_THE_SIGN_IN = [
  'access_token',
  'refresh_token',
  'refresh_token_state',
  'LOGIN_AUTH',
  'user_sig',
  'SAVE_LOGIN_AUTH',
  'LOGIN_TIME',
  'select_space',
  'need_select_space',
];
const OF_THE_DEVICE = [
  'SCHOOL_INFO',
  'USER_LOGIN_INFO',
  'GUIDE_SHOW',
  'USER_AGREEMENT_CHECKED',
  'SCAN_REMIND',
  'ALBUM_REMIND',
  'subgroup_select_scroll_index',
];
/**
 * storedKeys filters this list and so keeps its order. That lets toEqual compare the result with
 * OF_THE_DEVICE, which must stay in one piece here.
 */
const ALL = [...OF_THE_SIGN_IN, ...OF_THE_DEVICE];
const keepAll = () => storage.set(Object.fromEntries(ALL.map((key) => [key, 'kept'])));
const storedKeys = async () => {
  const values = await Promise.all(ALL.map(storage.get));
  return ALL.filter((_, index) => values[index] !== null);
};

beforeEach(() => {
  shortenTimeouts(300);
  // A call left over from an earlier test would end waitUntil at once, before the sign-out under
  // test has finished.
  jest.mocked(reloadAppAsync).mockClear();
});

test('signing out removes the data of the user but not of the device, and restarts the app', async () => {
  await startAs('13800000001');
  await keepAll();
  session.access_group_token = 'visitor';
  dispatch(HomeActions.setCourse({ id: 'math' } as Course));
  loginOut();
  // Checked without waiting: loginOut clears the session before it starts any asynchronous work.
  expect(session).toMatchObject({ isLogin: false, access_group_token: null });
  await waitUntil(() => jest.mocked(reloadAppAsync).mock.calls.length);
  expect(await storedKeys()).toEqual(OF_THE_DEVICE);
  // Clearing the store would flash an empty screen before the restart.
  expect(readState(({ home }) => home.course.id)).toBe('math');
});

test('the sign-in screen shows the reason of the sign-out, once', async () => {
  await startAs('13800000001');
  loginOut('请重新登录');
  await waitUntil(() => jest.mocked(reloadAppAsync).mock.calls.length);
  const { screen } = await openApp();
  await screen.findByText('请重新登录');
  expect(await takeNotice()).toBeUndefined();
});

test('the app restarts even if the storage fails', async () => {
  await startAs('13800000001');
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('full'));
  loginOut();
  await waitUntil(() => jest.mocked(reloadAppAsync).mock.calls.length);
});

// Unlike loginOut, changeAppEnv empties the whole storage, so the keys of the device go too.
test('changing the school clears the storage', async () => {
  await startFlows();
  await keepAll();
  changeAppEnv();
  expect(await storedKeys()).toEqual([]);
});

test('loginOut does nothing on the sign-in screen', async () => {
  await startFlows();
  const { screen } = await openApp();
  await screen.findByPlaceholderText('请输入密码');
  await keepAll();
  loginOut();
  // Gives a sign-out that did start time to remove keys and restart. Without this wait the checks
  // below could pass too early.
  await waitForIdle();
  expect(await storedKeys()).toEqual(ALL);
  expect(reloadAppAsync).not.toHaveBeenCalled();
});
