/*
 * Checks how the app embeds web pages: which of them receive the sign-in, what they may ask of the
 * app, and what the user sees while one is slow or can't be reached. The tests play both sides.
 * They press the app's own buttons through `page`, and run code in the embedded page through
 * `webPage(page)`, where the `Toolkits` functions ask the app to open something. Failures and
 * delays come from `page.route`, which has to be set before the request it is meant to catch.
 */
import type { Page } from '@playwright/test';
import { expect, test, webPage } from './fixtures';

/** Opens the school's test page for the bridge from one of its other pages. */
async function openBridgePage(page: Page) {
  // `Toolkits` belongs to the embedded page's window, so such a page has to be open and loaded
  // before the call.
  await page.getByRole('tab', { name: 'Orvia助手' }).click();
  await expect(webPage(page).getByText('你好！')).toBeVisible();
  await webPage(page)
    .locator('body')
    .evaluate(() =>
      (window as never as Bridge).Toolkits.onOpenWebview(`${location.origin}/pages/bridge`, '试页', true),
    );
  await expect(webPage(page).getByText('收到登录信息')).toBeVisible();
}
/**
 * What the callbacks of `evaluate` use. They run in the browser and can't reach variables of the
 * test, so they build addresses from `location.origin`.
 */
type Bridge = {
  Toolkits: {
    onOpenWebview(url: string, title: string, needAuth: boolean, hideNav?: boolean): void;
    onShowOffice(quote_id: string, name: string): void;
  };
  greet(): void;
};
/** Not a standard: only Chromium has it. */
type Rights = { featurePolicy: { allowsFeature(name: string): boolean } };

test("the school's pages act for the user and call the app; other sites' pages get nothing", async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await openBridgePage(page);
  await expect(webPage(page).getByText('收到登录信息：access_token、refresh_token、access_group_token')).toBeVisible();
  expect(page.url()).not.toContain('token');
  // Asks whichever page is in the frame now: allowed for the school's page, refused below for
  // another site's.
  const mayUseCamera = () =>
    webPage(page)
      .locator('body')
      .evaluate(() => (document as never as Rights).featurePolicy.allowsFeature('camera'));
  expect(await mayUseCamera()).toBe(true);

  await webPage(page).getByRole('button', { name: '无效消息' }).click();
  await webPage(page).getByRole('button', { name: '等待两个回答' }).click();
  // After the sign-in message, text without 甲 may follow; then both answers must come in this
  // order and end the text.
  await expect(webPage(page).locator('#said')).toHaveText(/信息：[^甲]*甲已回答乙已回答$/);

  await webPage(page).getByRole('button', { name: '查看图片' }).click();
  await expect(page.getByRole('heading', { name: '校徽' })).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();

  await webPage(page).getByRole('button', { name: '打开站外网页' }).click();
  await expect(page.getByRole('heading', { name: '站外网页' })).toBeVisible();
  await expect(webPage(page).getByText('没有收到登录信息')).toBeVisible();
  expect(await mayUseCamera()).toBe(false);
  // Empties the text, so that finding it again after the refresh proves a new answer from the
  // reloaded page.
  await webPage(page)
    .locator('#said')
    .evaluate((said) => said.replaceChildren());
  await page.getByRole('button', { name: '刷新' }).click();
  await expect(webPage(page).getByText('没有收到登录信息')).toBeVisible();
  // Nor can it navigate the app's window, for example to a fake sign-in.
  await webPage(page)
    .locator('body')
    .evaluate((body) => body.insertAdjacentHTML('beforeend', '<a target="_top" href="/">站外链接</a>'));
  await webPage(page).getByText('站外链接').click();
  // The button belongs to the app, so finding it shows that the link hasn't replaced the app's
  // window.
  await page.getByRole('button', { name: '返回' }).click();

  // Browsers show no PDF in a frame without that right.
  const opened = page.waitForEvent('popup');
  // The wait for the popup starts before this call, or a fast popup would be missed. The `#page=2`
  // must survive the trip.
  await webPage(page)
    .locator('body')
    .evaluate(() =>
      (window as never as Bridge).Toolkits.onOpenWebview(`${location.origin}/讲义.pdf#page=2`, '', false),
    );
  await (await opened).waitForURL(/pdf#page=2$/);
  // The click lands on the bold text inside the link, not on the link element itself.
  await webPage(page)
    .locator('body')
    .evaluate((body) => body.insertAdjacentHTML('beforeend', '<a href="/讲义.pdf"><b>讲义</b></a>'));
  const openedByLink = page.waitForEvent('popup');
  await webPage(page).getByText('讲义').click();
  await (await openedByLink).waitForURL(/pdf$/);

  await webPage(page).getByRole('button', { name: '返回' }).click();
  await expect(webPage(page).getByText('你好！')).toBeVisible();
});

test('an unreachable page shows an error, and a page that asks for a sign-in signs the user out', async ({
  signedIn,
}) => {
  const page = await signedIn('13800000001');
  await openBridgePage(page);
  await page.route('**/pages/bridge', (request) => request.abort('connectionrefused'));
  await page.getByRole('button', { name: '刷新' }).click();
  await expect(page.getByText('无法载入当前页面，请退出重试')).toBeVisible();
  await page.getByRole('button', { name: '退出' }).click();
  // Lets the address load again, as the second half needs the same page to open.
  await page.unrouteAll();

  await openBridgePage(page);
  await webPage(page)
    .locator('body')
    .evaluate(() => location.assign('/pages/web/auth/signin'));
  await expect(page.getByText('登录已失效或账号在其他移动设备上登录，请重新登录')).toBeVisible();
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  const stored = await page.evaluate(() => Object.keys(localStorage));
  expect(stored.filter((name) => name.endsWith('_token'))).toEqual([]);
});

test('a slow page shows that it is loading, and can be closed meanwhile', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await page.getByRole('tab', { name: 'Orvia助手' }).click();
  await expect(webPage(page).getByText('你好！')).toBeVisible();
  // Together with the promise below, holds the page's requests back until `arrive` is called. The
  // executor runs at once, so `arrive` is set before the route uses it.
  let arrive = () => {};
  const late = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await page.route('**/pages/bridge', (request) => late.then(() => request.continue()));
  const openAlone = () =>
    webPage(page)
      .locator('body')
      .evaluate(() =>
        (window as never as Bridge).Toolkits.onOpenWebview(`${location.origin}/pages/bridge`, '慢页', true, true),
      );
  await openAlone();
  await expect(page.getByText('页面加载中...')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  // The first opening was closed while loading; `hideNav` takes the heading away once the second
  // has arrived.
  await openAlone();
  await expect(page.getByRole('heading', { name: '慢页' })).toBeVisible();
  arrive();
  await expect(webPage(page).getByText('收到登录信息')).toBeVisible();
  await expect(page.getByRole('heading', { name: '慢页' })).toHaveCount(0);
});

test('a page opens a file although the token has expired; an unreachable preview shows an error', async ({
  signedIn,
  school,
}) => {
  const page = await signedIn('13800000001');
  await page.getByRole('tab', { name: 'Orvia助手' }).click();
  await expect(webPage(page).getByText('你好！')).toBeVisible();
  const body = () => webPage(page).locator('body');
  await body().evaluate(() => {
    const address = `${location.origin}/pages/mobile/mindmap/group/preview/math-map`;
    (window as never as Bridge).Toolkits.onOpenWebview(address, '知识结构', true);
  });
  await expect(webPage(page).getByText('王老师正在查看')).toBeVisible();

  const openSlides = () =>
    body().evaluate(() => (window as never as Bridge).Toolkits.onShowOffice('quote-math-slides', '函数与极限.pptx'));
  await school.tokens('13800000001', 'expired');
  await openSlides();
  await expect(webPage(page).getByText('函数与极限.pptx')).toBeVisible();
  await expect(webPage(page).getByRole('cell', { name: 'access_token', exact: true })).toHaveCount(0);
  await page.getByRole('button', { name: '返回' }).click();

  // The app has refreshed the tokens and passed them to the page.
  await webPage(page)
    .locator('#reader')
    .evaluate((reader) => {
      // Without this the old greeting would satisfy the check below at once.
      reader.textContent = '';
      (window as never as Bridge).greet();
    });
  await expect(webPage(page).getByText('王老师正在查看')).toBeVisible();

  await page.route('**/pages/office/**', (request) => request.abort('connectionrefused'));
  await openSlides();
  await expect(page.getByText('无法载入当前页面，请退出重试')).toBeVisible();
  await page.unrouteAll();
  await page.getByRole('button', { name: '刷新' }).click();
  await expect(webPage(page).getByText('函数与极限.pptx')).toBeVisible();
});
