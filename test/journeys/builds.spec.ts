import { mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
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
    // Browsers keep for longer what has not changed for long.
    utimesSync(page, new Date('2026-01-01'), new Date('2026-01-01'));
  };
  const { port, close } = await startSchool({ app: folder });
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

test('the app starts anew when a new build has taken away the file of a screen', async ({ page, school }) => {
  const index = await (await fetch(school.address)).text();
  const isNamed = (address: string) => index.includes(new URL(address).pathname);
  await page.route('**/_expo/**', (route) =>
    isNamed(route.request().url()) ? route.continue() : route.fulfill({ status: 404 }),
  );
  await page.route(`${school.address}/`, (route) =>
    route.request().isNavigationRequest()
      ? route.continue()
      : route.fulfill({ body: index.replace('/index-', '/new-') }),
  );
  await page.goto('/');
  await chooseSchool(page);
  await signIn(page, '13800000001');

  const restart = page.waitForEvent('load');
  await page.getByRole('button', { name: '我的课程' }).click();
  await restart;
  await page.unrouteAll();
  await page.getByRole('button', { name: '我的课程' }).click();
  await expect(page.getByRole('button', { name: '添加课程' })).toBeVisible();
});
