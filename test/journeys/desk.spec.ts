/*
 * Checks the layout on a desktop, where the page is 1200 pixels wide but the app is not.
 */
import { devices } from '@playwright/test';
import { chooseSchool, expect, test } from './fixtures';

test.use({ ...devices['Desktop Chrome'], viewport: { width: 1200, height: 700 } });

test('in a desktop window the app and its dialogs are as wide as a phone, except in full screen', async ({ page }) => {
  await page.goto('/');
  const guide = await page.getByRole('dialog').boundingBox();
  // Half of 1200: a dialog 400 wide must start at 400. Without a box the check fails.
  expect(guide && guide.x + guide.width / 2).toBe(600);

  await chooseSchool(page);
  const signIn = page.getByRole('button', { name: '登录', exact: true });
  const width = async () => (await signIn.boundingBox())?.width;
  expect(await width()).toBeLessThan(480);
  // No request to turn the device on a desktop.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.evaluate(() => document.documentElement.requestFullscreen());
  await expect.poll(width).toBeGreaterThan(1000);
});
