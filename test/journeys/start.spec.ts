import { chooseSchool, expect, signIn, test } from './fixtures';

test('a newcomer agrees, chooses a school, signs in and stays signed in', async ({ page, school }) => {
  await page.goto('/');
  await expect(page.getByText('个人隐私保护指引')).toBeVisible();
  await expect(page.getByText('请选择学校')).toHaveCount(0);
  await chooseSchool(page);
  await signIn(page, '13800000011');
  await expect(page.getByText('陈小明')).toBeVisible();

  await page.reload();
  await expect(page.getByText('陈小明')).toBeVisible();
  await expect(page.getByText('个人隐私保护指引')).toHaveCount(0);
  const kept = await page.evaluate(() => JSON.stringify(localStorage));
  expect(kept).not.toMatch(/示范大学|13800000011|Orvia2026/);
  expect((await school.requests('currentUserInfo')).length).toBeGreaterThan(0);
});

test('somebody with several roles chooses a space first, and signs out again', async ({ newcomer }) => {
  const page = await newcomer();
  await signIn(page, '13800000003');
  await page.getByRole('button', { name: /督导空间/ }).click();
  await expect(page.getByRole('banner').getByText('督导的课程')).toBeVisible();

  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('button', { name: '退出Orvia' }).click();
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  await page.reload();
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
});

test('a whole screen of requests survives an expired sign-in', async ({ signedIn, school }) => {
  const page = await signedIn('13800000001');
  await school.tokens('13800000001', 'expired');
  await page.reload();
  await expect(page.getByText('授课课程')).toBeVisible();
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('two windows share a sign-in: they renew it together, and both know when it ends', async ({
  signedIn,
  school,
}) => {
  const page = await signedIn('13800000001');
  const other = await page.context().newPage();
  await other.goto('/');
  await expect(other.getByText('王老师')).toBeVisible();

  await school.tokens('13800000001', 'expired');
  await school.delay('oauth2/token', 3000);
  const before = (await school.requests('currentUserInfo')).length;
  await Promise.all([page, other].map((window) => window.getByRole('tab', { name: '我的' }).click()));
  // Each was refused once, and then heard.
  const asked = async () => (await school.requests('currentUserInfo')).length;
  await expect.poll(asked).toBeGreaterThanOrEqual(before + 4);
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  await expect(other.getByRole('button', { name: '退出Orvia' })).toBeVisible();

  await page.getByRole('button', { name: '退出Orvia' }).click();
  for (const window of [page, other]) await expect(window.getByPlaceholder('请输入密码')).toBeVisible();
});

test('somebody whose account is not safe puts that right first, and goes back to the tabs', async ({ newcomer }) => {
  const page = await newcomer();
  await page.getByRole('button', { name: '账号密码登录' }).click();
  await page.getByPlaceholder('请输入账号').fill('t002');
  await page.getByPlaceholder('请输入密码').last().fill('abc123');
  await page.getByPlaceholder('请输入密码').last().press('Enter');
  await page.getByRole('button', { name: '去处理' }).click();
  await expect(page.getByRole('heading', { name: '账号设置' })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});
