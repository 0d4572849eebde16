/*
 * Runs the flows of the user's profile, the reading password and the sign-out against the test
 * school. Most tests dispatch an action, wait for the toast that ends its flow, and then compare
 * the state of the app with the requests that the school has received. The toast matters as a
 * signal, since a plain `dispatch` is not awaited. Each test starts with a fresh sign-in and a
 * user record in the state, which the profile flows extend with the changed field.
 */
import { AuthActions, SystemActions } from '#/actions';
import { QMApi } from '#/net/api';
import { storage } from '#/platform/storage';
import { storedLogin } from '#/session/records';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenTimeouts } from '../../../test/timers';
import { encryptFields } from '../fieldKeys';
import { refreshAuthToken, userLoginOut } from './account';

const PHONE = '13800000001';
const encrypted = async (password: string) => (await encryptFields({ password }))?.password ?? '';
/**
 * The school lists what it has sent to the phone, oldest first. That includes a new reading
 * password, not just codes.
 */
const newest = async () => (await school.codes(PHONE)).at(-1) ?? '';

beforeEach(async () => {
  await startAs(PHONE);
  dispatch(AuthActions.setUser({ id: '1001', mobile: PHONE }));
});

test('a double press changes the name once', async () => {
  dispatch(SystemActions.updateNickName({ nickname: '王教授' }));
  // Dispatched while the first request is still running, so `takeLeading` ignores it. The single
  // request below shows that it was not merely repeated without effect.
  dispatch(SystemActions.updateNickName({ nickname: '王教授' }));
  await waitForToast('昵称设置成功');
  expect(readState(({ auth }) => auth.user.nickname)).toBe('王教授');
  expect(await school.requests('user/update')).toHaveLength(1);
});

test('a new picture is stored by its file', async () => {
  await dispatchAsync(SystemActions.updateAvatar({ id: 'avatar-2' }));
  // The action carries only the id of the file; the flow builds the path from it.
  expect(readState(({ auth }) => auth.user.avatar)).toBe('/cloud/file_access/avatar-2');
});

test('a new password ends the sign-in, a wrong old one does not', async () => {
  // A remembered form with a password in it, so that the test can see the password go and the user
  // name stay.
  await storedLogin.write({ type: 'orvia', username: PHONE, password: 'Orvia2026', checked: true });
  const new_password = await encrypted('Neu12345');
  dispatch(SystemActions.updatePassword({ old_password: await encrypted('wrong1'), new_password }));
  await waitForToast('密码错误');
  // A refusal must not run the success handler, which would sign the user out.
  expect(session.isLogin).toBe(true);
  dispatch(SystemActions.updatePassword({ old_password: await encrypted('Orvia2026'), new_password }));
  await waitForToast('密码修改成功，请使用新密码重新登入');
  expect(session.isLogin).toBe(false);
  // The next form is not filled with it.
  expect(await storedLogin.read()).toMatchObject({ username: PHONE, password: '' });
  // Signing in with the new password shows that the school has really stored it.
  await startAs(PHONE, 'Neu12345');
});

test('a new e-mail address needs the code that went to the phone', async () => {
  // All three attempts differ only in the code, so the code alone decides the outcome.
  const change = (code: string) =>
    dispatch(SystemActions.updateEmail({ mobile: PHONE, code, email: 'neu@school', action: 'changeEMail' }));
  dispatch(
    AuthActions.getPhoneCheckCode({
      type: 'changeMobile',
      phone: (await encryptFields({ phone: PHONE }))?.phone ?? '',
    }),
  );
  await waitForToast('获取手机验证码成功');
  change('000000');
  await waitForToast('验证码不正确');
  // Without an answer the code counts as neither right nor wrong. The user hears about the
  // network, and the address must not be changed.
  await school.fail('user/verify_code', { drop: true, times: 1 });
  change('000000');
  await waitForToast('网络请求失败，请检查网络！');
  // Covers both attempts so far: the wrong code and the lost verification each stop before the
  // second request.
  expect(await school.requests('user/change/email')).toEqual([]);
  change(await newest());
  await waitForToast('绑定新邮箱成功');
  expect(readState(({ auth }) => auth.user.email)).toBe('neu@school');
});

describe('the reading password', () => {
  const digest = () => readState(({ mine }) => mine.authStore.user?.node_key);
  beforeEach(async () => {
    dispatch(SystemActions.getAuthStore());
    // The digest is written into the user of the auth store. Until that user is loaded, a new
    // digest would have nowhere to go.
    await waitUntil(({ mine }) => mine.authStore.user);
  });

  test('is set, changed, sent anew and removed, and never leaves the device in the clear', async () => {
    dispatch(SystemActions.setDocumentKey({ node_key: '阅读123' }));
    await waitForToast('设置阅读密码成功');
    expect(digest()).toBe('f9a17fac446d89875940eb90bf4a7bcd');
    await dispatchAsync(SystemActions.updateDocumentKey({ old_node_key: 'wrong1', new_node_key: 'read5678' }));
    await waitForToast('旧阅读密码错误。');
    dispatch(SystemActions.updateDocumentKey({ old_node_key: '阅读123', new_node_key: 'read5678' }));
    await waitForToast('修改阅读密码成功');
    const changed = digest();

    dispatch(SystemActions.resetDocumentKey({ mobile: PHONE }));
    await waitForToast('密码已发送至您的手机，请注意查收');
    // Kept to show two things: the reset has replaced the password, and the refused second reset
    // leaves it alone.
    const sent = digest();
    expect(sent).not.toBe(changed);
    dispatch(SystemActions.resetDocumentKey({ mobile: PHONE }));
    await waitForToast('操作过于频繁：一个手机号一分钟内只能发送一条密码重置短信');
    expect(digest()).toBe(sent);

    // The user never chose this password; it has to be read from what was sent to the phone.
    dispatch(SystemActions.removeDocumentKey({ node_key: await newest() }));
    await waitForToast('移除阅读密码成功');
    expect(digest()).toBeNull();
    // Looks through the requests of all the steps above for the two passwords in plain text.
    expect(JSON.stringify(await school.requests('node_key'))).not.toMatch(/阅读123|read5678/);
  });
});

test('signing out does not wait for a slow server', async () => {
  shortenTimeouts(3000);
  // The limit is meant to run out before the answer comes after 1000 ms. Waiting for the answer
  // would take longer than the 900 ms allowed below.
  await school.delay('oauth2/logout', 1000);
  const start = Date.now();
  await userLoginOut();
  expect(Date.now() - start).toBeLessThan(900);
  expect(session.isLogin).toBe(false);
});

test('signing out shows no message about another device, even if the browser has sent the request twice', async () => {
  const { fetch } = globalThis;
  // The second attempt uses tokens that the first has already ended, so the school refuses it.
  // `userLoginOut` clears `isLogin` before it asks, which keeps this refusal from being taken for
  // an expired sign-in.
  globalThis.fetch = (...request) => fetch(...request).catch(() => fetch(...request));
  await school.fail('oauth2/logout', { unheard: true });
  await userLoginOut();
  globalThis.fetch = fetch;
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
});

test('signing out on one device does not sign out the others', async () => {
  // The first sign-in stands for another device. The second one replaces its tokens in the
  // storage, so the later refresh and sign-out concern only the second.
  const here = await storage.get('access_token');
  await startAs(PHONE);
  const there = await storage.get('access_token');
  await refreshAuthToken();
  await userLoginOut();
  const answerTo = (token: string | null) => QMApi.getUserInfo(undefined, { Authorization: `Bearer ${token}` });
  expect(await answerTo(there)).toMatchObject({ success: false });
  expect(await answerTo(here)).toMatchObject({ success: true });
});

describe('the return to the app', () => {
  test('refreshes the tokens of a remembered sign-in', async () => {
    const before = await storage.get('access_token');
    // An old time that the refresh has to overwrite, as it stores the sign-in anew.
    await storage.set({ LOGIN_TIME: '2020-01-01 00:00:00' });
    await refreshAuthToken();
    expect(await storage.get('access_token')).not.toBe(before);
    expect(await storage.get('LOGIN_TIME')).not.toMatch('2020');
  });

  test('does not restore a sign-in that has ended during the refresh', async () => {
    await school.delay('oauth2/token', 200);
    const renewal = refreshAuthToken();
    // The sign-in must end after the request has left and before its answer, or `refreshAuthToken`
    // would stop at its first check and the second would go untested.
    await waitUntil(async () => (await school.requests('oauth2/token')).length);
    session.isLogin = false;
    await storage.remove('SAVE_LOGIN_AUTH', 'access_token', 'refresh_token');
    await renewal;
    // `refreshAuthToken` reads `SAVE_LOGIN_AUTH` again after the refresh and returns, so it
    // neither stores the new tokens nor sets `isLogin`.
    expect(session.isLogin).toBe(false);
    expect(await storage.get('SAVE_LOGIN_AUTH')).toBeNull();
  });
});
