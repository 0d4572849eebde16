/*
 * Checks how sessions begin, last and end: first start, several roles, expired tokens, refusing
 * services, two windows, no network, weak passwords and a new account. The tests act on the page
 * as a user would, and on `school` to prepare the server's side, such as expired tokens, failures
 * or delays, and to count the requests that came in. Such preparations stand before the click or
 * reload that they should affect. Where a request or response matters, the wait for it starts
 * together with its cause, or it would be missed.
 */
import { chooseSchool, enterCourse, expect, signIn, test, webPage } from './fixtures';

test('a newcomer agrees, chooses a school, signs in and stays signed in', async ({ page, school }) => {
  // Only phones have an app to update.
  await school.change('versions', 'android', { version_code: 2, is_forced: true });
  await page.goto('/');
  await expect(page.getByText('个人隐私保护指引')).toBeVisible();
  // The choice of a school has to wait for the consent. The guide is visible by now, so this zero
  // isn't that of a blank page.
  await expect(page.getByText('请选择学校')).toHaveCount(0);
  await chooseSchool(page);
  await signIn(page, '13800000011');
  await expect(page.getByText('陈小明')).toBeVisible();

  // Everything in memory is gone after this, so both the session and the consent must come from
  // what the browser has stored.
  await page.reload();
  await expect(page.getByText('陈小明')).toBeVisible();
  await expect(page.getByText('个人隐私保护指引')).toHaveCount(0);
  // JSON.stringify leaves Chinese characters as they are, so the pattern would find the school's
  // name, the phone number or the password if one were stored as plain text.
  const stored = await page.evaluate(() => JSON.stringify(localStorage));
  expect(stored).not.toMatch(/示范大学|13800000011|Orvia2026/);
  expect((await school.requests('currentUserInfo')).length).toBeGreaterThan(0);
});

test('a user with several roles chooses a space first, and signs out again', async ({ newcomer }) => {
  const page = await newcomer();
  await signIn(page, '13800000003');
  await page.getByRole('button', { name: /督导空间/ }).click();
  await expect(page.getByRole('banner').getByText('督导的课程')).toBeVisible();

  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('button', { name: '退出Orvia' }).click();
  await expect(page.getByPlaceholder('请输入手机号/邮箱')).toHaveValue('13800000003');
  // Others may use the same browser.
  await expect(page.getByPlaceholder('请输入密码')).toHaveValue('');
  await page.reload();
  await expect(page.getByPlaceholder('请输入密码')).toHaveValue('');
});

test('a screen with many requests loads with an expired token', async ({ signedIn, school }) => {
  const page = await signedIn('13800000001');
  // Comes before the reload, so that the requests of the starting screen go out together with a
  // token that is refused.
  await school.tokens('13800000001', 'expired');
  await page.reload();
  await expect(page.getByText('授课课程')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('services that refuse everybody sign nobody out, however quickly one goes on', async ({ newcomer, school }) => {
  const page = await newcomer();
  // Set before the sign-in, so that the first reports are refused, too. A 401 is also the usual
  // answer to an expired token, but from these services it must not end the session. 99 times is
  // meant to outlast the journey.
  for (const path of ['buriedPoint', 'lastestUrgentNotice', 'group/visit'])
    await school.fail(path, { status: 401, body: {}, times: 99 });
  await signIn(page, '13800000011');
  // Each tab sends a report, some of them right after the token refresh.
  for (const name of ['消息', '我的', '首页']) await page.getByRole('tab', { name }).click();
  await enterCourse(page);
  await expect.poll(async () => (await school.requests('group/visit')).length).toBeGreaterThan(1);
  await page.getByRole('button', { name: '第一章 函数与极限' }).click();
  await expect(page.getByRole('button', { name: '极限的定义' }).first()).toBeVisible();
});

test('two windows share a sign-in: one token refresh serves both, and both sign out together', async ({
  signedIn,
  school,
}) => {
  const page = await signedIn('13800000001');
  // A page of the same context shares storage and cookies with the first one, like a second window
  // of one browser.
  const other = await page.context().newPage();
  // Requests that are still in flight would be refused, too, and change the counts below.
  await Promise.all([other.waitForResponse('**/currentUserInfo*'), other.goto('/')]);
  await expect(other.getByText('王老师')).toBeVisible();

  await school.tokens('13800000001', 'expired');
  // Holds the refresh back for three seconds, so that both windows meet the expired token while it
  // is still under way.
  await school.delay('oauth2/token', 3000);
  const before = (await school.requests('currentUserInfo')).length;
  await Promise.all([page, other].map((window) => window.getByRole('tab', { name: '我的' }).click()));
  // Each request was refused once and then retried.
  const count = async () => (await school.requests('currentUserInfo')).length;
  // Two windows with two requests each, the refused one and its repetition, make four: from 3
  // before, the count has to reach 7. More are allowed, but the refresh below must have happened
  // exactly once.
  await expect.poll(count).toBeGreaterThanOrEqual(before + 4);
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  await expect(other.getByRole('button', { name: '退出Orvia' })).toBeVisible();

  await page.getByRole('button', { name: '退出Orvia' }).click();
  for (const window of [page, other]) await expect(window.getByPlaceholder('请输入密码')).toBeVisible();

  // Leaves a typed password behind in the window that doesn't sign in itself. After the sign-out
  // below, the field must be empty there as well.
  await other.getByPlaceholder('请输入密码').fill('Orvia2026');
  await signIn(page, '13800000011');
  for (const window of [page, other]) await expect(window.getByText('陈小明')).toBeVisible();
  await other.getByRole('tab', { name: '我的' }).click();
  await other.getByRole('button', { name: '退出Orvia' }).click();
  for (const window of [page, other]) await expect(window.getByPlaceholder('请输入密码')).toHaveValue('');

  await other.getByRole('button', { name: '选择学校' }).click();
  await other.getByRole('button', { name: '其他用户登录' }).click();
  for (const window of [page, other]) await expect(window.getByText('Orvia-其他用户')).toBeVisible();
});

test('after going offline right after the sign-in, screens load once the network is back; signing out works offline', async ({
  newcomer,
}) => {
  const page = await newcomer();
  // Waits until the app has noticed the lost network, then dismisses the notice with Escape so
  // that the journey can go on.
  const goOffline = async () => {
    await page.context().setOffline(true);
    await expect(page.getByText('检测到当前网络不可用')).toBeVisible();
    await page.keyboard.press('Escape');
  };
  const goOnline = () => page.context().setOffline(false);
  // Blocks scripts such as /pages-a1b2.js from before the sign-in on, so that the app can't load
  // them ahead while it still has a network.
  await page.route(/\/(first|pages)-\w+\.js/, (route) => route.abort());
  await signIn(page, '13800000001');
  await expect(page.getByText('王老师')).toBeVisible();
  await goOffline();
  await page.getByRole('button', { name: '我的文档' }).click();
  await expect(page.getByText('加载失败')).toBeVisible();
  // Has to come before the network returns, or the next attempt to load would be aborted as well.
  // Nobody clicks after this: the screen recovers by itself.
  await page.unrouteAll();
  await goOnline();
  await expect(page.getByText('备课资料')).toBeVisible();

  await page.goBack();
  await goOffline();
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('button', { name: '退出Orvia' }).click();
  await expect(page.getByText('已退出登录')).toBeVisible();
  await expect(page.getByText('王老师')).toHaveCount(0);
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.getByText('已退出登录')).toBeVisible();
  // The network is back but the server answers with an error page. The app asks for the start page
  // by itself once it is online, and must show its own failure message instead of this body.
  await page.route('/', (route) => route.fulfill({ status: 502, body: '502 Bad Gateway' }));
  await Promise.all([page.waitForResponse('/'), goOnline()]);
  await expect(page.getByText('加载失败')).toBeVisible();
  await page.unrouteAll();
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.getByPlaceholder('请输入手机号/邮箱')).toHaveValue('13800000001');
});

test('a user with a weak password is sent to the account settings, and can go back to the tabs', async ({
  newcomer,
}) => {
  const page = await newcomer();
  await page.getByRole('button', { name: '账号密码登录' }).click();
  await page.getByPlaceholder('请输入账号').fill('t002');
  // The page has more than one field with this placeholder; the last one belongs to the form with
  // the account name.
  await page.getByPlaceholder('请输入密码').last().fill('abc123');
  await page.getByPlaceholder('请输入密码').last().press('Enter');
  await page.getByRole('button', { name: '去处理' }).click();
  await expect(page.getByRole('heading', { name: '账号设置' })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('a new user signs up, joins a school and a course, and opens a resource', async ({ page, signedIn, school }) => {
  // Many steps, by two people.
  test.slow();
  const phone = '13900000077';
  // Stricter than the `press` of the steps: without last(), two visible buttons of the same name
  // make the click fail.
  const press = async (...names: (string | RegExp)[]) => {
    for (const name of names) await page.getByRole('button', { name, exact: true }).filter({ visible: true }).click();
  };
  await page.goto('/signUp');
  await chooseSchool(page);
  // Typed with spaces, while the code is looked up under the number without them, so the app has
  // to remove them. The exact match keeps the field for phone or mail out.
  await page.getByPlaceholder('请输入手机号', { exact: true }).fill('139 0000 0077');
  await press('获取验证码');
  await expect.poll(() => school.codes(phone)).toHaveLength(1);
  // The poll above has made sure that there is one code; the default merely satisfies the type.
  const [code = ''] = await school.codes(phone);
  await page.getByPlaceholder('请输入验证码').fill(code);
  await page.getByPlaceholder('请输入邮箱').fill('xin@demo.edu');
  // Matches the password and its repetition. all() takes the fields that exist at this moment
  // without waiting, which works because the form has been filled in up to here.
  for (const field of await page
    .getByPlaceholder(/^请(再次)?输入密码/)
    .filter({ visible: true })
    .all())
    await field.fill('Orvia2026');
  await page.getByRole('checkbox').click();
  await press('注册');
  await expect(page.getByText('注册成功')).toBeVisible();
  await signIn(page, phone);

  // The new user's name ends with the last four digits of the phone number: 13900000077 gives
  // 用户0077.
  await press('用户0077', '申请加入学校 +', /^学校名称/);
  await page.getByRole('radio', { name: '示范大学' }).click();
  await press(/^角色/);
  await page.getByRole('radio', { name: '学生' }).click();
  await page.getByPlaceholder(/^请输入申请说明/).fill('新生');
  await press('确定');
  await expect(page.getByText('申请成功，请等待管理员审核')).toBeVisible();
  // Takes the part of the administrator. The open page must then show the school without a reload.
  await school.admit(phone);
  await expect(page.getByRole('button', { name: '示范大学', exact: true }).filter({ visible: true })).toBeVisible();

  await press('返回', '我的课程', '加入课程');
  await page.getByPlaceholder('请输入课程编号').fill('100001');
  await page.getByPlaceholder('请输入课程编号').press('Enter');
  await press(/^高等数学/, '是', '确定');
  await expect(page.getByText('加入申请已发送')).toBeVisible();

  const teacher = await signedIn('13800000001');
  await teacher.getByRole('tab', { name: '消息' }).click();
  await teacher.getByRole('button', { name: '待办事项' }).click();
  await teacher.getByRole('button', { name: '去课程中处理' }).first().click();
  await expect(teacher.getByText('【用户0077】申请加入班级(一班)')).toBeVisible();
  await teacher.getByRole('button', { name: '同意', exact: true }).first().click();

  // The open course list updates by itself.
  await press(/^高等数学/, '第一章 函数与极限', '极限的定义');
  await expect(webPage(page).getByText('函数值无限接近的那个数叫做极限')).toBeVisible();
});
