/*
 * Drives the sign-in through the whole app against a test server and checks the screen, the
 * requests received and what is stored. The first tests use the form for a phone number or e-mail
 * address, including refused input, changed keys, a double press and a full storage. The group at
 * the end opens the form for a school account with stored input and looks at the time between the
 * server's answer and the storing of the sign-in.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { AuthActions } from '#/actions';
import { markStale } from '#/net/connectivity';
import { storage } from '#/platform/storage';
import { getRouter } from '#/session/navigation';
import { storedLogin } from '#/session/records';
import { dispatch, session } from '#/session/session';
import { openApp, startFlows, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** Opens the app with a school that was chosen before. */
async function openAtSchool() {
  await startFlows();
  return openApp();
}

test('a newcomer chooses the school, signs in and reaches the tabs', async () => {
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('示范大学'));
  await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), '138 0000 0001');
  await user.type(screen.getByPlaceholderText('请输入密码'), 'Orvia2026');
  await user.press(screen.getByRole('button', { name: '登录' }));
  await screen.findByText('我的');

  const [login] = await school.requests('user/phoneEmailCheckLogin');
  expect(login?.headers).toMatchObject({ 'mobile-device-id': expect.any(String) });
  // Neither the number, the password nor the word `email` may be readable in the body that is
  // sent.
  expect(JSON.stringify(login?.body)).not.toMatch(/13800000001|Orvia2026|email/);
});

test('a school without services can not be chosen; users of other institutions get a form of their own', async () => {
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('空白学院'));
  await waitForToast('学校信息获取异常，请重新选择');
  await user.press(screen.getByText('其他用户登录'));
  await screen.findByText('Orvia-其他用户');
  // The entry for the school's own sign-in must not appear for users of other institutions.
  expect(screen.queryByText('统一身份认证')).toBeNull();
  await user.press(screen.getByText('账号密码登录'));
  await screen.findByText('请选择学校');
});

// Each row gets one check further. 12345 has five characters and fails on the length, although
// `abc` is no valid name either; 123456 passes the length, and just then the format of the name is
// refused.
test.each([
  ['', '', '请输入手机号/邮箱'],
  ['abc', '12345', '密码长度为6-20位'],
  ['abc', '123456', '账户名只能为手机号或者邮箱,请您按正确的格式输入!'],
])('the form with "%s" and "%s" is not sent', async (name, password, shown) => {
  const { screen, user } = await openAtSchool();
  if (name) await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), name);
  if (password) await user.type(screen.getByPlaceholderText('请输入密码'), password);
  await user.press(await screen.findByRole('button', { name: '登录' }));
  await waitForToast(shown);
  // Part of a path is enough here, so this covers the `phoneEmailCheckLogin` request that the form
  // would send.
  expect(await school.requests('CheckLogin')).toEqual([]);
});

test('after the server has changed its encryption keys, the second attempt signs in', async () => {
  const { screen, user } = await openAtSchool();
  await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), '13800000001');
  await user.type(screen.getByPlaceholderText('请输入密码'), 'Orvia2026');
  // Lets requests made while the page opens finish first; keys arriving later would replace the
  // outdated ones set on the next line.
  await waitForIdle();
  dispatch(AuthActions.setDesEncryptKey(['outdated', 'outdated', 'outdated', 'outdated']));
  await user.press(screen.getByRole('button', { name: '登录' }));
  await waitForToast('参数解密失败');
  // Gives the app time to settle after the refusal, so a retry of its own would show up in the
  // count below.
  await waitForIdle();
  // There is no automatic retry, since servers count wrong passwords.
  expect(await school.requests('phoneEmailCheckLogin')).toHaveLength(1);
  await user.press(screen.getByRole('button', { name: '登录' }));
  await screen.findByText('我的');
});

test('a second press while the sign-in is in flight sends nothing', async () => {
  // Keeps the first request open long enough for the second press to fall into it.
  await school.delay('phoneEmailCheckLogin', 300);
  const { screen, user } = await openAtSchool();
  await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), '13800000001');
  await user.type(screen.getByPlaceholderText('请输入密码'), 'Orvia2026');
  await user.press(screen.getByRole('button', { name: '登录' }));
  await user.press(screen.getByRole('button', { name: '登录' }));
  await screen.findByText('我的');
  expect(await school.requests('phoneEmailCheckLogin')).toHaveLength(1);
});

test('a sign-in that could not be stored can be retried', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const { screen, user } = await openAtSchool();
  await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), '13800000001');
  await user.type(screen.getByPlaceholderText('请输入密码'), 'Orvia2026');
  const setItem = jest.mocked(AsyncStorage.setItem);
  // Kept so that it can be put back: the rejection applies to each write until then, not just to
  // the next one.
  const original = setItem.getMockImplementation();
  setItem.mockRejectedValue(new Error('full'));
  await user.press(screen.getByRole('button', { name: '登录' }));
  await waitForToast('存储空间不足，请清理后重新登录');
  setItem.mockImplementation(original);
  await user.press(screen.getByRole('button', { name: '登录' }));
  await screen.findByText('我的');
});

test('the school’s own sign-in is offered once the list of schools that have one has loaded', async () => {
  await school.fail('getWebCasUrl', { status: 502 });
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('示范大学'));
  await screen.findByText('账号密码登录');
  // Waits for the request and then for its answer. Otherwise the missing button would prove merely
  // that nothing had arrived yet.
  await waitUntil(async () => (await school.requests('getWebCasUrl')).length);
  await waitForIdle();
  expect(screen.queryByText('统一身份认证')).toBeNull();
  // Triggers another load without a press, and this one brings the button.
  markStale();
  await screen.findByText('统一身份认证');
});

describe('an account of the school', () => {
  // `as const` keeps `type` as the literal `idCard` instead of a plain string.
  const form = { type: 'idCard', username: 't002', password: 'abc123', checked: true } as const;

  /** The form that was used last opens by itself, with its fields filled in. */
  async function openLastForm() {
    // The form is written before the app opens, because the app reads it on the way to its first
    // page.
    await startFlows();
    await storedLogin.write(form);
    const { screen, user } = await openApp();
    await screen.findByDisplayValue('t002');
    await screen.findByText('示范大学');
    // Several buttons can carry this name, as the page beneath the form has one too; the last
    // belongs to the form on top. They are looked up at each call, and the cast is there because
    // `at` may give `undefined`.
    const submit = () => user.press(screen.getAllByRole('button', { name: '登录' }).at(-1) as never);
    return { screen, user, submit };
  }

  test('that is not safe gets a warning before anything is stored, which leads to the settings', async () => {
    const { screen, user, submit } = await openLastForm();
    await submit();
    // The account has all three problems, so the note joins all three cures.
    await screen.findByText('注意：为了保障账号的安全使用，请及时绑定手机号，更换密码，修改密码');
    // No token may be stored while the warning is open; the one checked further down appears after
    // the user has answered it.
    expect(await storage.get('access_token')).toBeNull();
    await user.press(screen.getByText('去处理'));
    await waitUntil(() => getRouter().name === 'userEdit');
    expect(await storage.get('access_token')).toBeTruthy();
    expect(screen.queryByDisplayValue('t002')).toBeNull();
  });

  test('is not signed in if the user has left the form meanwhile', async () => {
    const { screen, user, submit } = await openLastForm();
    // Long enough for the user to leave the form before the answer arrives.
    await school.delay('user/checkLogin', 1500);
    await submit();
    await user.press(screen.getByRole('button', { name: '返回' }));
    await waitForIdle();
    // One request for the user info shows that the sign-in went on after the user had left, so the
    // checks below prove that it was dropped before the storing and not earlier.
    expect(await school.requests('currentUserInfo')).toHaveLength(1);
    expect(session.isLogin).toBe(false);
    expect(await storage.get('access_token')).toBeNull();
    expect(screen.queryByText('账号安全提示')).toBeNull();
  });
});
