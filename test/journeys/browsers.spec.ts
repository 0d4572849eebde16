/*
 * Checks how the app copes with the browser around it: insecure addresses, windows that share a
 * sign-in, uploads, outdated or locked-down browsers, and reloads. All tests launch the browser
 * that findBrowser gives, with one extra host name that the first group uses as its address.
 * Special conditions are set up before the page loads, with init scripts, or at the school,
 * through its fixture.
 */
import { findBrowser } from '../../scripts/browser';
import { enterCourse, expect, signIn, test } from './fixtures';
import { expectToast, press } from './steps';

const TEACHER = '13800000001';

const COMPUTER = 'computer.test';
test.use({
  launchOptions: { executablePath: findBrowser(), args: [`--host-resolver-rules=MAP ${COMPUTER} 127.0.0.1`] },
});

test.describe('at a plain http address, as a phone opens it from a computer in its network', () => {
  test.use({ baseURL: async ({ school }, use) => use(school.address.replace('localhost', COMPUTER)) });

  test('the sign-in survives a reload, windows share it, and links can be copied', async ({ signedIn, school }) => {
    const page = await signedIn(TEACHER);
    expect(await page.evaluate(() => isSecureContext)).toBe(false);
    await page.reload();
    await expect(page.getByText('王老师')).toBeVisible();
    // Neither the school's name nor the phone number may be readable in what the browser keeps.
    const stored = await page.evaluate(() => JSON.stringify(localStorage));
    expect(stored).not.toMatch(/示范大学|13800000001|Orvia2026/);

    const other = await page.context().newPage();
    await other.goto('/');
    await expect(other.getByText('王老师')).toBeVisible();
    await school.tokens(TEACHER, 'expired');
    // The slow answer keeps the first renewal open while the second window finds its token expired
    // as well. One request in total shows that the windows share the renewal instead of each
    // starting their own.
    await school.delay('oauth2/token', 2000);
    await Promise.all([page, other].map((window) => window.getByRole('tab', { name: '我的' }).click()));
    await expect.poll(async () => (await school.requests('oauth2/token')).length).toBe(1);
    for (const window of [page, other]) {
      await window.getByRole('tab', { name: '首页' }).click();
      await expect(window.getByText('授课课程')).toBeVisible();
    }

    await expectToast(page, '复制分享链接成功', () =>
      press(page, '我的文档', '教研笔记 更多', '分享', '开始分享', '复制链接'),
    );
  });

  test('an uploaded page runs no scripts, whatever type it claims to have', async ({ signedIn }) => {
    const page = await signedIn(TEACHER);
    await press(page, '我的文档');
    for (const mimeType of ['text/xsl', 'nonsense']) {
      // Both waits begin before the press that leads to the events, since events that came earlier
      // would be missed.
      const choosing = page.waitForEvent('filechooser');
      const stored = page.waitForResponse(/\/store\/$/);
      await press(page, '+新增', '本地上传');
      // The script would change the title from 1 to 2, so a title of 1 means that it didn't run.
      const content =
        '<html xmlns="http://www.w3.org/1999/xhtml"><title>1</title><script>document.title = 2</script></html>';
      await (await choosing).setFiles({ name: '网页.txt', mimeType, buffer: Buffer.from(content) });
      const { data } = await (await stored).json();
      const file = await page.context().newPage();
      await file.goto(`/store/files/${data.id}`);
      await expect(file).toHaveTitle('1');
    }
  });
});

test('films and pictures that browsers cannot show are refused when they are picked', async ({ signedIn }) => {
  const page = await signedIn(TEACHER);
  await press(page, '我的文档');
  for (const [name, mimeType] of [
    ['实验.rmvb', 'application/vnd.rn-realmedia'],
    ['IMG_1.HEIC', 'image/heif'],
  ] as const) {
    const choosing = page.waitForEvent('filechooser');
    await press(page, '+新增', '本地上传');
    const file = { name, mimeType, buffer: Buffer.from(name) };
    await expectToast(page, '当前设备不支持该类文件的上传', async () => (await choosing).setFiles(file));
    // Otherwise the toast of the first file could pass for that of the second.
    await page.getByText('当前设备不支持该类文件的上传').waitFor({ state: 'hidden' });
  }
});

test('a browser that is too old for the app says so', async ({ page }) => {
  // Runs before the scripts of the page, so that the app finds a browser without this method.
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'findLastIndex'));
  await page.goto('/');
  await expect(page.locator('body')).toHaveText('浏览器版本过低，无法打开 Orvia\n请更新浏览器，或换用其他浏览器', {
    useInnerText: true,
  });
});

test('a reload restores the open screens, but not for another user', async ({ signedIn }) => {
  const page = await signedIn(TEACHER);
  await enterCourse(page);
  await press(page, '第一章 函数与极限');
  await expect(page).toHaveURL(/courseFolder/);
  await page.reload();
  await expect(page.getByRole('heading', { name: '第一章 函数与极限' })).toBeVisible();
  await expect(page.getByRole('button', { name: '极限的定义', exact: true })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('button', { name: '第三章 积分', exact: true })).toBeVisible();
  // The address of the course, compared below when the course is opened again and then visited as
  // another user.
  const opened = page.url();

  // The reload has kept the screens beneath, too: back leads to the course list and then to the
  // home screen.
  for (const screen of [/\/course$/, /\/$/]) {
    await page.goBack();
    await expect(page).toHaveURL(screen);
  }
  await enterCourse(page);
  await expect(page).toHaveURL(opened);
  // While this window shows another site, somebody else signs in beside it.
  await page.goto('about:blank');
  const other = await page.context().newPage();
  await other.goto('/');
  await other.getByRole('tab', { name: '我的' }).click();
  await press(other, '退出Orvia');
  await signIn(other, '13800000011');
  await expect(other.getByText('陈小明')).toBeVisible();
  await page.goto(opened);
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect(page).toHaveURL(/\/$/);
});

test('a reload opens a course in the role that its user has by now', async ({ signedIn, school }) => {
  const page = await signedIn('13800000011');
  await enterCourse(page);
  await expect(page.getByRole('button', { name: '我的学情' })).toBeVisible();
  // Changed at the school while the page still shows the old role; the reload has to pick up the
  // new one rather than restore the old.
  await school.change('members', 'math-1', { role: 2 });
  await page.reload();
  await expect(page.getByRole('button', { name: '学生学情' })).toBeVisible();
  await expect(page.getByRole('button', { name: '新增', exact: true })).toBeVisible();
});

test('with blocked storage the app says so instead of listing the schools', async ({ page }) => {
  await page.addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage', 'indexedDB']) {
      // Browsers that block storage throw as soon as the property is read, so the getter throws,
      // not a method of the storage.
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException('denied', 'SecurityError');
        },
      });
    }
  });
  await page.goto('/');
  await page.getByRole('button', { name: '同意' }).click();
  await expect(page.getByText('浏览器禁止本站保存数据')).toBeVisible();
});
