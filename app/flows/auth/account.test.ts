/*
 * Plays the account flows from start to end against the test school: resetting a password, signing
 * up, changing a password and binding a phone. Each test requests a code where one is needed,
 * encrypts the fields, dispatches the action and waits for the toast that reports the outcome. It
 * then looks at what remains, such as the stored login, the session or the restart, and often
 * signs in to see which credentials the school accepts.
 */
import { reloadAppAsync } from 'expo';
import { AuthActions } from '#/actions';
import type { ApiResponse } from '#/net/response';
import { storage } from '#/platform/storage';
import { storedLogin } from '#/session/records';
import { dispatch, dispatchAsync, session } from '#/session/session';
import { startAs, startFlows, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { encryptFields } from '../fieldKeys';
import { sendPhoneCode } from './phoneCode';

const PHONE = '13800000001';
/**
 * Takes the last code listed for the phone, or an empty string if there is none.
 */
const newest = async (phone: string) => (await school.codes(phone)).at(-1) ?? '';

/**
 * Returns without waiting for the flow, so callers must wait for its toast. If the encryption
 * yields nothing, no action is dispatched and that wait fails.
 */
async function reset(code: string) {
  const fields = await encryptFields({ phone: PHONE, password: 'Neu12345' });
  if (fields) dispatch(AuthActions.modifyPassword({ ...fields, code }));
}

describe('a forgotten password', () => {
  beforeEach(startFlows);

  test('is replaced by somebody who has the phone', async () => {
    expect(await sendPhoneCode('reset', PHONE)).toBe(true);
    await waitForToast('获取手机验证码成功');
    // Stored beforehand with a password, so that the empty one expected below can only come from
    // the reset, which keeps the user name.
    await storedLogin.write({ type: 'orvia', username: PHONE, password: 'Orvia2026', checked: true });
    await reset(await newest(PHONE));
    await waitForToast('密码修改成功');
    expect(await storedLogin.read()).toMatchObject({ username: PHONE, password: '' });
    await startAs(PHONE, 'Neu12345');
  });

  test('stays when the code is wrong, and no further request is sent', async () => {
    await reset('000000');
    await waitForToast('验证码不正确或已失效');
    // The count is exact: a flow that went on to another such request after the refusal would fail
    // here.
    expect(await school.requests('user/')).toHaveLength(2);
    await startAs(PHONE);
  });

  test.each([{ success: false, code: 401 }, ''])(
    'an expired token counts as a wrong code, and does not restart the app: %j',
    async (body) => {
      await sendPhoneCode('reset', PHONE);
      await school.fail('currentUserInfo', { status: 401, body });
      await reset(await newest(PHONE));
      await waitForToast('验证码错误');
      // That nothing restarted means something only once the flow has given its answer, so the
      // toast is awaited first.
      expect(reloadAppAsync).not.toHaveBeenCalled();
    },
  );
});

// The two types need opposite conditions: a reset needs a phone with an account, a registration
// one without.
test.each([
  ['reset', '13900000000', '该手机号尚未绑定账号或已被禁用'],
  ['register', PHONE, '该手机号已注册'],
] as const)('no code to %s goes to %s', async (type, phone, shown) => {
  await startFlows();
  expect(await sendPhoneCode(type, phone)).toBe(false);
  await waitForToast(shown);
});

test('a lost request for a code shows an error', async () => {
  await startFlows();
  await school.fail('getPhoneCheckCode', { drop: true });
  // Not awaited, because the test looks only at the toast and not at how the promise ends.
  void sendPhoneCode('reset', PHONE);
  await waitForToast('网络请求失败，请检查网络！');
});

/** The form for accounts of a school was used last. */
const keepSchoolForm = () => storedLogin.write({ type: 'idCard', username: 't002', password: '', checked: true });

test('a new account can sign in, in the form for phone numbers', async () => {
  await startFlows();
  await keepSchoolForm();
  await sendPhoneCode('register', '13900000000');
  const phoneCheckCode = await newest('13900000000');
  const fields = await encryptFields({ phone: '13900000000', email: 'new@school', password: 'Abcd1234' });
  if (fields) dispatch(AuthActions.signUp({ ...fields, phoneCheckCode }));
  await waitForToast('注册成功');
  // The record written by keepSchoolForm must be gone, or the form for school accounts would still
  // count as the last one used.
  expect(await storedLogin.read()).toBeNull();
  await startAs('13900000000', 'Abcd1234');
});

describe('after a sign-up whose answer was lost', () => {
  const phone = '13900000000';
  let signUp: () => Promise<ApiResponse>;
  beforeEach(async () => {
    await startFlows();
    await sendPhoneCode('register', phone);
    const phoneCheckCode = await newest(phone);
    const fields = await encryptFields({ phone, email: 'new@school', password: 'Abcd1234' });
    if (!fields) throw new Error('no keys');
    // Kept as a function so that a test can repeat the sign-up with the same fields and the same
    // code.
    signUp = () => dispatchAsync(AuthActions.signUp({ ...fields, phoneCheckCode }));
    await school.fail('freeRegister', { unheard: true });
    // The caller gets no answer, although the school has created the account, as the tests below
    // show.
    expect(await signUp()).toBeUndefined();
  });

  test.each([
    ['signs up again', () => signUp()],
    ['wants another code', () => sendPhoneCode('register', phone)],
  ])('a user who %s is told that the phone has an account', async (_, again) => {
    await again();
    await waitForToast('该手机号已注册');
  });
});

test('a new password ends the sign-in of the user who is signed in', async () => {
  await startAs(PHONE);
  dispatch(AuthActions.setUser({ id: '1001' }));
  const fields = await encryptFields({ password: 'Neu12345' });
  if (fields) dispatch(AuthActions.vordaModifyPhone({ ...fields, authorId: '1001' }));
  await waitForToast('密码修改成功');
  expect(session.isLogin).toBe(false);
  expect(await storage.get('access_token')).toBeNull();
});

test('after binding a phone, the user signs in again, in the form for phone numbers', async () => {
  await startAs('13800000011');
  // Written after startAs, so that nothing stored while signing in can replace it.
  await keepSchoolForm();
  await sendPhoneCode('changeMobile', '13900000000');
  const mobile = '13900000000';
  const fields = await encryptFields({ phone: mobile });
  // The code is the one sent to the new phone, not to the phone the user signed in with.
  if (fields) dispatch(AuthActions.vordaBindPhone({ ...fields, code: await newest(mobile) }));
  await waitForToast('绑定手机号成功，请使用新手机号重新登入');
  expect(session.isLogin).toBe(false);
  // The restart may come some time after the toast, so the test waits for the mock to be called
  // before it reads the stored login.
  await waitUntil(() => jest.mocked(reloadAppAsync).mock.calls.length);
  expect(await storedLogin.read()).toBeNull();
  await startAs('13900000000');
});
