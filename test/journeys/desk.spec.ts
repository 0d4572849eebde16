import { devices } from '@playwright/test';
import { chooseSchool, expect, test } from './fixtures';

test.use({ ...devices['Desktop Chrome'], viewport: { width: 1200, height: 700 } });

test('on a desk the app is as wide as a phone, with its dialogs inside, until it has the whole screen', async ({
  page,
}) => {
  await page.goto('/');
  const guide = await page.getByRole('dialog').boundingBox();
  expect(guide && guide.x + guide.width / 2).toBe(600);

  await chooseSchool(page);
  const signIn = page.getByRole('button', { name: '登录', exact: true });
  const width = async () => (await signIn.boundingBox())?.width;
  expect(await width()).toBeLessThan(480);
  // Nobody can turn a desktop window.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.evaluate(() => document.documentElement.requestFullscreen());
  await expect.poll(width).toBeGreaterThan(1000);
});
