/*
 * Runs the sign-in flows and the loading of the user's record against a test school, whose answers
 * can be delayed, dropped or replaced. `attempt` encrypts the fields, picks the action for the way
 * to sign in and hands back the flow's result, while the tests look at requests, store, storage
 * and toasts. A successful attempt still leaves nobody signed in, because the flow only returns
 * the tokens. Tests that need a signed-in user therefore begin with `startAs`. The flows are
 * started afresh before each test.
 */
import { AuthActions } from '#/actions';
import type { SchoolRecord } from '#/domain/school';
import { storage } from '#/platform/storage';
import { storedLogin, storedSchool, storedUser } from '#/session/records';
import { saveCurrentSchool } from '#/session/school';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import { startAs, startFlows, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { encryptFields, type Kind, loadFieldKeys } from '../fieldKeys';

const device_info = { 'mobile-device-id': 'phone-1', 'mobile-brand': 'test', 'mobile-model': 'test' };

/** Signs in as a screen does. Gives the result, or nothing when there was none. */
async function attempt(
  name: Kind,
  text: string,
  { password = 'Orvia2026', checked = true, schoolId = '1', schoolCertify = '' } = {},
) {
  // Gives nothing when encryption fails. That has to throw, since `attempt` returns undefined for
  // a refused sign-in and the tests that expect a refusal would pass without any request.
  const fields = await encryptFields({ [name]: text, password } as Record<Kind, string>);
  if (!fields) throw new Error('not encrypted');
  // Holds the text and password as typed, not the encrypted fields, because this is what fills the
  // form again. Without it the flow removes a remembered form.
  const login_info = checked ? { type: 'orvia' as const, username: text, password, checked } : undefined;
  const rest = { password: fields.password, checked, login_info, device_info };
  const { loginName: username } = fields;
  // A phone or email travels under its own name. A login name goes to `idAuthLogin` if there is a
  // `schoolCertify`, otherwise to `vordaLogin` with the `schoolId`.
  const way = () => {
    if (name !== 'loginName') return AuthActions.signIn({ [name]: fields[name], ...rest });
    if (schoolCertify) return AuthActions.idAuthLogin({ username, schoolCertify, ...rest });
    return AuthActions.vordaLogin({ username, schoolId, ...rest });
  };
  const answer = await dispatchAsync(way());
  return answer?.success ? answer.data : undefined;
}

beforeEach(startFlows);

// Each row gives the kind of name, the text, the options, the path that has to be called and the
// one name field that its body may contain.
test.each([
  ['phone', '13800000001', {}, 'user/phoneEmailCheckLogin', 'phone'],
  ['email', 'wang@demo.edu', {}, 'user/phoneEmailCheckLogin', 'email'],
  ['loginName', 't001', {}, 'user/checkLogin', 'loginName'],
  ['loginName', 't001', { schoolCertify: 'demo' }, 'user/unifiedCheckLogin', 'loginName'],
] as const)('signs in with the %s %s', async (name, text, options, path, sent) => {
  const result = await attempt(name, text, options);
  // The flow swaps the ids of the login answer: its `authorId` becomes `id` (1001), and its own
  // `id` becomes `userId` (9001).
  expect(result).toMatchObject({ id: '1001', userId: '9001', nickname: '王建国', need_select_space: false });
  expect(result?.access_token).toBeTruthy();
  // Nobody is signed in before the screen has accepted this.
  expect(session.isLogin).toBe(false);
  expect(await storage.get('access_token')).toBeNull();

  const [request] = await school.requests(path);
  // Compares the complete set of keys. The flow passes both `phone` and `email`, and the undefined
  // one must not reach the body. School and device belong in the headers.
  expect(Object.keys(request?.body as object).sort()).toEqual([sent, 'password', 'weekNoLoginStatus'].sort());
  expect(request?.headers).toMatchObject(device_info);
});

test('the keys of another school are not used any more', async () => {
  dispatch(AuthActions.setDesEncryptKey(['another', 'another', 'another', 'another']));
  // Saves the school that is already chosen. Even that has to discard the keys set above, or
  // `attempt` would encrypt with them and be refused.
  await saveCurrentSchool(readState(({ auth }) => auth.schoolConfig) as SchoolRecord);
  expect(await attempt('phone', '13800000001')).toBeDefined();
});

test('tokens of one school are not kept for another that was chosen meanwhile', async () => {
  const here = readState(({ auth }) => auth.schoolConfig) as SchoolRecord;
  // Writes only to the device, so the store still has the former school when the tokens arrive.
  // `savaLoginInfo` has to notice the difference.
  await storedSchool.write({ ...here, school: { code: 'other', name: '其他机构' } });
  await savaLoginInfo({ access_token: 'a', refresh_token: 'r' }, true);
  expect(await storage.get('access_token')).toBeNull();
  expect(session.isLogin).toBe(false);
});

test('keys that arrive late do not replace newer ones', async () => {
  await school.delay('keyStr', 200);
  dispatch(AuthActions.getDesEncryptKey({ type: ['1'] }));
  // The first request must have reached the school before the next one starts, or no answer would
  // be in flight to come late.
  await waitUntil(async () => (await school.requests('keyStr')).length);
  loadFieldKeys();
  await waitForIdle();
  // The delayed request asked for one type only. Four keys show that the answer to `loadFieldKeys`
  // has stayed.
  expect(readState(({ auth }) => auth.desKey)).toHaveLength(4);
});

test('a user with more than the teaching space will have to choose', async () => {
  expect(await attempt('phone', '13800000021')).toMatchObject({ need_select_space: true });
  // The flow stores this flag itself, before the screen has accepted the tokens.
  expect(await storage.get('need_select_space')).toBe('1');
});

test('the form is remembered for a week, until a sign-in that is not to last', async () => {
  await attempt('phone', '13800000001');
  expect(await storedLogin.read()).toMatchObject({ username: '13800000001', password: 'Orvia2026' });
  // Reads the raw entry, past `storedLogin`: the phone number may not stand there as plain text.
  expect(await storage.get('USER_LOGIN_INFO')).not.toMatch('13800000001');
  await attempt('phone', '13800000001', { checked: false });
  expect(await storedLogin.read()).toBeNull();
});

// The first two rows need no trouble, as the school itself refuses them. In the third, code 200
// without a result counts as a refusal, and its own message is shown.
test.each([
  ['a wrong password', { password: 'Orvia2025' }, undefined, '账号或密码错误'],
  ['another school', { schoolId: '2' }, undefined, '账号或密码错误'],
  ['an accepted answer without a user', {}, { body: { code: 200, msg: '账号已停用', result: null } }, '账号已停用'],
  ['no answer', {}, { drop: true }, '网络请求失败，请检查网络！'],
  ['a broken answer', {}, { status: 502, body: '<html>' }, '网络请求失败，请检查网络！'],
])('%s signs nobody in', async (_, options, trouble, shown) => {
  if (trouble) await school.fail('checkLogin', trouble);
  expect(await attempt('loginName', 't001', options)).toBeUndefined();
  await waitForToast(shown);
  expect(session.isLogin).toBe(false);
  expect(await storedLogin.read()).toBeNull();
});

test('without the roles there is no sign-in, and the user learns why', async () => {
  await school.fail('currentUserInfo', { drop: true, times: 2 });
  // The login itself is accepted here. Only the request for the roles gets no answer, and then the
  // flow gives no result.
  expect(await attempt('phone', '13800000001')).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
  expect(session.isLogin).toBe(false);
});

test('refused roles count as none', async () => {
  await school.fail('currentUserInfo', { body: { code: 500, msg: '' } });
  // The same user gets true when the roles are known. A refusal, unlike a lost answer, lets the
  // sign-in go on with false.
  expect(await attempt('phone', '13800000021')).toMatchObject({ need_select_space: false });
});

describe('the record of the user', () => {
  const load = () => dispatchAsync(AuthActions.getUserInfo());

  test('joins what both services know', async () => {
    await startAs('13800000003');
    await load();
    const user = await waitUntil(({ auth }) => auth.user.manageSpaces && auth.user);
    expect(user).toMatchObject({ id: '1003', userId: '9003', mobile: '13800000003', isRealStudent: false });
    expect(user.manageSpaces?.map(({ title }) => title)).toEqual([
      '教与学的空间',
      '督导空间',
      '评审空间',
      '教务管理空间',
    ]);
  });

  // With null for the roles, `loadUser` also leaves the stored `need_select_space` alone.
  test('has no schools when the platform leaves them out', async () => {
    await startAs('13800000041');
    const result = { id: '9008', authorId: '1008', nickname: '赵同学', schoolRoleInfos: null };
    await school.fail('currentUserInfo', { body: { code: 200, result } });
    await load();
    const user = await waitUntil(({ auth }) => auth.user.id && auth.user);
    expect(user).toMatchObject({ schools: [], isRealStudent: false, manageSpaces: [] });
  });

  // If both refuse, the refusal is passed on and nothing is written. If only the platform does,
  // the fresh account is joined with the stored id and platform fields, which has to give an equal
  // record.
  test.each([
    ['both refuse', ['oauth2/info', 'currentUserInfo']],
    ['the platform refuses', ['currentUserInfo']],
  ])('stays as it is when %s', async (_, refusing) => {
    await startAs('13800000001');
    await load();
    const held = await waitUntil(({ auth }) => auth.user.id && auth.user);
    for (const path of refusing) await school.fail(path, { body: { success: false, code: 50001 } });
    await load();
    expect(readState(({ auth }) => auth.user)).toEqual(held);
  });

  // Right ids, but values of the wrong type in the other fields. None of these may replace what is
  // held.
  const odd = { id: '9001', authorId: '1001', nickname: {}, headImageUrl: [5], schoolRoleInfos: 'none' };
  test.each([
    ['an empty record', 'currentUserInfo', { body: { code: 200, result: {} } }],
    ['odd fields', 'currentUserInfo', { body: { code: 200, result: odd } }],
    ['a refused account', 'oauth2/info', { body: { success: false, code: 50001 } }],
    ['no answer about the account', 'oauth2/info', { drop: true }],
    ['a broken account', 'oauth2/info', { body: { success: true, data: { info: null } } }],
  ])('keeps its fields after %s', async (_, path, trouble) => {
    jest.spyOn(console, 'warn').mockImplementation(() => undefined);
    await startAs('13800000001');
    await load();
    const held = readState(({ auth }) => auth.user);
    // Makes sure that there is something to lose. Otherwise two equally empty records would pass
    // the comparison below.
    expect(held).toMatchObject({ mobile: '13800000001', email: 'wang@demo.edu', username: 't001' });
    await school.fail(path, trouble);
    await load();
    expect(readState(({ auth }) => auth.user)).toEqual(held);
    // The flow doesn't wait for this write, so the test has to poll for it.
    await waitUntil(async () => (await storedUser.read())?.mobile);
  });
});
