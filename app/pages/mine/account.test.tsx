/*
 * Tests the account pages through the running app: each test signs in, opens a page by its route,
 * and works with the visible texts and fields. The `school` object plays the server, so a test can
 * make requests fail, change records behind the app's back, and read the codes and requests that
 * arrived. Changes that end the session are proved by signing in again or by looking at the
 * remembered login.
 */
import { AuthActions } from '#/actions';
import { push, type RouteName } from '#/session/navigation';
import { storedLogin } from '#/session/records';
import { dispatch, session } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const PHONE = '13800000001';
/**
 * The newest code is the last in the list; if none was sent, the result is an empty string.
 */
const latestCode = async (phone: string) => (await school.codes(phone)).at(-1) ?? '';

/**
 * Waits for the user id before it opens the page, because pages use it as a parameter of their
 * queries. The cast lets one helper push different routes without their parameters.
 */
async function openAs(phone: string, route: RouteName) {
  await startAs(phone);
  const opened = await openApp();
  const { screen, user } = opened;
  await waitUntil(({ auth }) => auth.user.userId);
  push(route as 'userEdit');
  // `index` tells apart fields that share a hint. The field is cleared first, so a second call
  // replaces the text instead of adding to it.
  const fill = async (hint: string, text: string, index = 0) => {
    const field = (await screen.findAllByPlaceholderText(hint))[index];
    if (!field) throw new Error(`no field ${hint}`);
    await user.clear(field);
    await user.paste(field, text);
  };
  return { ...opened, fill };
}

describe('the account', () => {
  test('shows its data; a reading password that fails to load does not count as 未设置', async () => {
    // The failure is set up before the app opens, so the first load of the reading password
    // already meets it.
    await school.fail('auth/store', { drop: true, times: 9 });
    const { screen, user } = await openAs(PHONE, 'userEdit');
    // School and department are joined by the same separator that the page uses for its titles.
    await screen.findByText('示范大学 · 数学与统计学院');
    expect(screen.getByText('标准版')).toBeTruthy();
    expect(screen.queryByText('未设置阅读密码')).toBeNull();
    // The password's own page must not offer to set one, either, as long as the state is unknown.
    await user.press(screen.getByText('阅读密码'));
    await screen.findByText('重新加载');
    expect(screen.queryByText('设置密码')).toBeNull();
  });

  test('that fails to load shows an error instead of 去绑定', async () => {
    const { screen, user } = await openAs(PHONE, 'userEdit');
    await screen.findByText(PHONE);
    // Requests still running from the opening could otherwise use up the failures planned next.
    await waitForIdle();
    await school.fail('currentUserInfo', { drop: true, times: 2 });
    // A record without an id makes the page load again, and that load runs into the failures.
    dispatch(AuthActions.setUser({}));
    await screen.findByText('加载失败');
    expect(screen.queryByText('去绑定')).toBeNull();
    await user.press(screen.getByRole('button', { name: /重新加载/ }));
    await screen.findByText(PHONE);
  });

  test('shows an error instead of 去绑定, too, if only the fields of the sign-in are known', async () => {
    const { screen, user } = await openAs(PHONE, 'userEdit');
    await screen.findByText(PHONE);
    await waitForIdle();
    await school.fail('oauth2/info', { drop: true, times: 2 });
    // Both ids are known here, but the phone is undefined, so the page must still count the record
    // as incomplete.
    dispatch(AuthActions.setUser({ id: '1001', userId: '9001' }));
    await screen.findByText('加载失败');
    expect(screen.queryByText('去绑定')).toBeNull();
    await user.press(screen.getByRole('button', { name: /重新加载/ }));
    await screen.findByText(PHONE);
  });

  test('without a phone can bind one, but not change its e-mail address', async () => {
    const { screen, user, fill, press } = await openAs(PHONE, 'userEdit');
    // Changes the server's record as well, so that a reload does not bring the phone back.
    await school.change('accounts', '1001', { phone: '' });
    // A single space is a defined value, so the page counts as loaded, yet after trimming there is
    // no phone.
    dispatch(AuthActions.setUser({ id: '1001', userId: '9001', mobile: ' ' }));
    await screen.findByText('去绑定');
    await user.press(screen.getByText('邮箱'));
    await waitForToast('账号未绑定手机，绑定手机后才支持更换邮箱');
    await user.press(screen.getByText('手机号码'));
    await waitUntil(() => openScreenNames() === 'root,userEdit,userBindPhone');

    // The spaces must be gone before the request: the code is looked up below under the number
    // without them.
    await fill('请输入手机号', '139 0000 0001 ');
    await press('获取验证码');
    await waitForToast('获取手机验证码成功');
    await fill('请输入验证码', ` ${await latestCode('13900000001')}`);
    await press('确定');
    await waitForToast('绑定手机号成功，请使用新手机号重新登入');
    expect(session.isLogin).toBe(false);
    // Signing in with the new number shows that the server has stored it.
    await startAs('13900000001');
  });
});

test('a new login password is validated, and the remembered old one is deleted', async () => {
  const { fill, press } = await openAs(PHONE, 'userEditPassword');
  // Puts a remembered password in place, so that the end of the test can tell whether it was
  // removed.
  await storedLogin.write({ type: 'orvia', username: PHONE, password: 'Orvia2026', checked: true });
  // The repetition defaults to the new password, so only the case of a mismatch needs to differ.
  const change = async (old: string, next: string, again = next) => {
    await fill('请输入示范云课堂旧密码', old);
    await fill('请输入示范云课堂新密码', next);
    await fill('请再次输入示范云课堂新密码', again);
    await press('确定');
  };
  // Each case gets past the checks before the one it aims at. The first old password has 5
  // characters where 6 are needed; neu123456 has only two kinds of characters, lower-case letters
  // and digits, where three are needed.
  for (const [old, next, again, refusal] of [
    ['12345', '', '', '旧密码长度为6-20位'],
    ['Orvia2026', 'Neu 12345', 'Neu 12345', '新密码禁止输入空格'],
    ['Orvia2026', 'Neu12345', 'Neu12346', '新密码与首次输入的不一致'],
    ['Orvia2026', 'neu123456', 'neu123456', '密码长度8-18，由3种及以上字符类型（大写字母/小写字母/数字/特殊字符）组成'],
    ['Orvia2026', 'Orvia2026', 'Orvia2026', '提供的新、旧密码重复'],
  ] as const) {
    await change(old, next, again);
    await waitForToast(refusal);
  }
  // All five refusals happen on the device, so the server has seen no request.
  expect(await school.requests('change/password')).toEqual([]);
  await change('Orvia2026', 'Neu12345');
  await waitForToast('密码修改成功，请使用新密码重新登入');
  expect(session.isLogin).toBe(false);
  // The remembered login still exists, only with an empty password; a deleted record would read as
  // null and fail here.
  expect(await storedLogin.read()).toMatchObject({ password: '' });
  await startAs(PHONE, 'Neu12345');
});

test('the reading password can be set, changed, and removed if it is entered correctly', async () => {
  const { screen, fill, press } = await openAs(PHONE, 'userEditDocumentPassword');
  await press('设置密码');
  // Five characters, one less than the minimum.
  await fill('请输入阅读密码', '12345');
  await press('确定');
  await waitForToast('阅读密码不能小于6个字符');
  await fill('请输入阅读密码', 'lesen123');
  await press('确定');
  await waitForToast('设置阅读密码成功');

  await press('移除密码');
  // Differs from the password just set in its last digit only.
  await fill('请输入阅读密码', 'lesen124');
  await press('确定');
  await waitForToast('您输入的密码不对');
  // The wrong password is refused before any request to remove it goes out.
  expect(await school.requests('remove_node_key')).toEqual([]);
  await press('取消');

  await press('修改密码');
  // Two spaces count as empty, so the check of the old password comes before that of the new one.
  await fill('请输入旧密码', '  ');
  await press('确定');
  await waitForToast('旧密码不能为空');
  await fill('请输入旧密码', 'lesen123');
  await fill('请输入新密码', 'lesen567');
  await fill('请再次输入新密码', 'lesen567');
  await press('确定');
  await waitForToast('修改阅读密码成功');
  // The form for changing has closed, and the page under it is still open for the next step.
  await waitUntil(() => openScreenNames() === 'root,userEditDocumentPassword');

  await press('移除密码');
  await fill('请输入阅读密码', 'lesen567');
  await press('确定');
  await waitForToast('移除阅读密码成功');
  // The button to set a password is back, which shows that the page has noticed the removal.
  await screen.findByRole('button', { name: '设置密码' });
});

test('setting a reading password that was set in another window says so instead of replacing it', async () => {
  const { screen, press } = await openAs(PHONE, 'userEditDocumentPassword');
  await screen.findByRole('button', { name: '设置密码' });
  // Made after the page has loaded, so it still offers to set a password although the server
  // already has one.
  await school.change('accounts', '1001', { node_key: 'f9a17fac446d89875940eb90bf4a7bcd' });
  await press('设置密码');
  await waitForToast('已设置阅读密码');
  await screen.findByRole('button', { name: '修改密码' });
  // The press leads to a message and not to the form, so nothing can be typed that would replace
  // the other password.
  expect(screen.queryByPlaceholderText('请输入阅读密码')).toBeNull();
});

// Each case names a route and the hint of one of its fields. A single character is enough to count
// as unsaved input.
test.each([
  ['userEditEmail', '请输入新邮箱'],
  ['userChangePhone', '请输入账号密码'],
  ['userRemovePhone', '请输入账号密码'],
  ['userBindPhone', '请输入手机号'],
  ['SetPassword', '请输入手机号'],
] as const)('%s asks before it discards unsaved input', async (route, hint) => {
  const { screen, fill, press } = await openAs(PHONE, route);
  await fill(hint, '1');
  await press('返回');
  await press('继续填写');
  // Staying must keep the input; only the second attempt, which confirms leaving, discards it.
  expect(screen.getByDisplayValue('1')).toBeTruthy();
  await press('返回');
  await press('离开');
  await waitUntil(() => openScreenNames() === 'root');
});

test('a new e-mail address needs the password, and the code from the phone', async () => {
  const { fill, press } = await openAs(PHONE, 'userEditEmail');
  // Too short, so it is refused for its length. The next one has a valid length but is wrong,
  // which gives a different message.
  await fill('用户登录密码', '12345');
  await press('获取验证码');
  await waitForToast('密码长度为6-20位');
  await fill('用户登录密码', 'Falsch1');
  await press('获取验证码');
  await waitForToast('密码错误');
  // No code was sent, so there is no countdown before the next try.
  await fill('用户登录密码', 'Orvia2026');
  await press('获取验证码');
  await waitForToast('获取验证码成功');
  // Spaces around the code must not make it invalid.
  await fill('请输入验证码', ` ${await latestCode(PHONE)} `);
  // Has no @ and is refused. The later address passes without a dot in its domain.
  await fill('请输入新邮箱', 'neu');
  await press('确定');
  await waitForToast('请您输入正确的邮箱!');
  await fill('请输入新邮箱', ' neu@school ');
  await press('确定');
  await waitForToast('绑定新邮箱成功');
  // The store holds the address without the spaces typed around it, and the page has closed by
  // itself.
  await waitUntil(({ auth }) => auth.user.email === 'neu@school' && openScreenNames() === 'root');
});

describe('the phone number', () => {
  test('of another account is refused; taking that of a free user needs a confirmation, and a new sign-in', async () => {
    const { screen, fill, press } = await openAs(PHONE, 'userChangePhone');
    await storedLogin.write({ type: 'orvia', username: PHONE, password: 'Orvia2026', checked: true });
    await fill('请输入账号密码', 'Orvia2026');
    // The page has two fields with this hint; index 1 is the one for the new number.
    await fill('请输入手机号', '13800000011', 1);
    await press('获取验证码');
    await waitForToast('该手机号已被其他账号绑定');

    // Full-width digits between spaces, which must be read as the ordinary number that the code is
    // looked up under below.
    await fill('请输入手机号', ' １３８００００００４１ ', 1);
    await press('获取验证码');
    await screen.findByText('该手机号已注册为自由用户，继续后原账号将不能再用它登录');
    await press('取消');
    // Cancelling the confirmation must not send a code.
    expect(await school.codes('13800000041')).toEqual([]);
    await press('获取验证码');
    await press('继续');
    await waitForToast('获取验证码成功');
    await fill('请输入验证码', await latestCode('13800000041'));
    await press('确定');
    await waitForToast('绑定新手机号成功，请使用新手机号重新登入');
    expect(session.isLogin).toBe(false);
    // The remembered login is deleted as a whole, unlike after a password change, where only the
    // password is emptied.
    expect(await storedLogin.read()).toBeNull();
    await startAs('13800000041');
  });

  test('can be removed with the password, after a warning', async () => {
    const { screen, fill, press } = await openAs(PHONE, 'userEditMobile');
    await press('移除手机');
    await fill('请输入账号密码', 'Orvia2026');
    // Only opens the warning; the removal needs a second press on a button with the same label.
    await press('确定');
    await screen.findByText('移除手机后，将不再支持手机密码进行登录');
    // No removal may be requested while the warning is still open.
    expect(await school.requests('dismissMobile')).toEqual([]);
    await press('取消');
    // After cancelling, the warning has to appear again instead of being skipped.
    await press('确定');
    await screen.findByText('移除手机后，将不再支持手机密码进行登录');
    await press('确定');
    await waitForToast('手机号解绑成功，请使用其他方式重新登入');
    expect(session.isLogin).toBe(false);
  });

  test('can not be removed if it is the only way to sign in', async () => {
    const { press } = await openAs('13800000041', 'userEditMobile');
    await press('移除手机');
    await waitForToast('手机号是唯一的登录方式，不能移除');
    // Lets everything that is still running finish, so that a page opened late would show up in
    // the next check.
    await waitForIdle();
    expect(openScreenNames()).toBe('root,userEditMobile');
  });
});
