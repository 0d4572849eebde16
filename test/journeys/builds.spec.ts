/*
 * Replaces, cuts off or withholds scripts of the app to see how a page recovers. The first two
 * tests start a school server of their own on a temporary folder that they can rewrite, and close
 * it before deleting the folder. The last one uses the school of the fixtures and imitates a new
 * build with routes in the browser.
 */
import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startSchool } from '../../school/server';
import { chooseSchool, expect, signIn, test } from './fixtures';

test('the first start after a new build shows the new app', async ({ context }) => {
  const folder = mkdtempSync(join(tmpdir(), 'orvia-build-'));
  const publish = (version: string) => {
    const page = join(folder, 'index.html');
    writeFileSync(page, `<body><script src="/_expo/${version}.js"></script></body>`);
    writeFileSync(join(folder, `_expo/${version}.js`), `document.write('${version}')`);
    // Browsers cache files longer that have not changed for a long time.
    utimesSync(page, new Date('2026-01-01'), new Date('2026-01-01'));
  };
  const { port, close } = await startSchool({ app: folder });
  // Tabs of one context share the HTTP cache, so the second start could get the old page from
  // there.
  const start = async () => {
    const page = await context.newPage();
    await page.goto(`http://localhost:${port}/`);
    return page;
  };

  mkdirSync(join(folder, '_expo'));
  publish('old');
  await expect((await start()).getByText('old')).toBeVisible();
  publish('new');
  await expect((await start()).getByText('new')).toBeVisible();
  await close();
  rmSync(folder, { recursive: true });
});

test('a retry loads a script again that was cut off, although the browser has cached the broken file', async ({
  browser,
}) => {
  const folder = mkdtempSync(join(tmpdir(), 'orvia-build-'));
  // A copy, because the test damages files of the build.
  cpSync(process.env.ORVIA_BUILD || 'dist/web', folder, { recursive: true });
  const scripts = readdirSync(join(folder, '_expo'), { recursive: true, encoding: 'utf8' })
    .map((name) => join(folder, '_expo', name))
    .filter((name) => name.endsWith('.js'));
  // Shortens the script whose path contains the part, and returns a function that puts the whole
  // one back.
  const cut = (part: string) => {
    const file = scripts.find((name) => name.includes(part)) ?? '';
    const whole = readFileSync(file);
    // A compressed copy would still hold the whole script.
    rmSync(`${file}.gz`, { force: true });
    // At the end of a line it would run without an error.
    writeFileSync(file, whole.subarray(0, whole.indexOf('\n__d(', whole.length / 2)));
    return () => writeFileSync(file, whole);
  };
  const { port, close } = await startSchool({ app: folder });
  const page = await browser.newPage({ baseURL: `http://localhost:${port}` });

  const repairStart = cut('/index-2of');
  await page.goto('/');
  const retry = page.getByRole('button', { name: '重新加载' });
  await retry.click();
  // The file is still broken, so the first retry has to end at the same button.
  await expect(retry).toBeVisible();
  repairStart();
  // The app loads these soon after its start.
  const repairPages = cut('/pages-');
  await retry.click();
  await chooseSchool(page);

  await signIn(page, '13800000001');
  await page.getByRole('button', { name: '我的文档' }).click();
  await expect(page.getByText('加载失败')).toBeVisible();
  repairPages();
  await retry.click();
  await expect(page.getByText('备课资料')).toBeVisible();
  await page.close();
  await close();
  rmSync(folder, { recursive: true });
});

test('the app restarts when a new build has removed the script of a screen', async ({ page, school }) => {
  const index = await (await fetch(school.address)).text();
  await page.route(/\/(first|pages)-\w+\.js/, (route) => route.fulfill({ status: 404 }));
  // Navigations get the real page. Other requests for the address get one whose script name
  // differs, as if a new build had been published.
  await page.route(`${school.address}/`, (route) =>
    route.request().isNavigationRequest()
      ? route.continue()
      : route.fulfill({ body: index.replace('/index-', '/new-') }),
  );
  await page.goto('/');
  await chooseSchool(page);
  await signIn(page, '13800000001');

  // Listens before the click; a load event means that the page itself was loaded again.
  const restart = page.waitForEvent('load');
  await page.getByRole('button', { name: '我的课程' }).click();
  await restart;
  await page.unrouteAll();
  await page.getByRole('button', { name: '我的课程' }).click();
  await expect(page.getByRole('button', { name: '添加课程' })).toBeVisible();
});
