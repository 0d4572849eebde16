import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';

/** Opens a resource by its link, with a fake clock. */
async function open(page: Page, resource: string) {
  await page.clock.install();
  await page.goto(`/from-web?web_path=/mycourse/math/resource/${resource}`);
  await expect(page.getByRole('button', { name: '播放' })).toBeVisible();
}
/** Taps the video first: its controls are hidden while it plays. */
const operate = async (page: Page, name: string) => {
  await page.getByTestId('film').click();
  await page.getByRole('button', { name, exact: true }).click();
};
/**
 * Advances the fake clock, then the video. In this order, because time doesn't count as watched while the video seeks.
 */
async function watch(page: Page, seconds: number, rate = 1) {
  await page.clock.runFor(seconds * 1000);
  await page.locator('video').evaluate((film: HTMLVideoElement, by) => {
    film.currentTime += by;
  }, seconds * rate);
  await page.clock.runFor(500);
}

test('a student watches a video, partly at double speed, and has finished its task at the end', async ({
  signedIn,
  school,
}) => {
  const reports = async () => {
    const sent = await school.requests('vod/duration');
    return sent.filter(({ method }) => method === 'POST').map(({ body }) => body as Record<string, number>);
  };
  const watched = async () =>
    Math.round((await reports()).reduce((sum, { watched_duration = 0 }) => sum + watched_duration, 0));
  const page = await signedIn('13800000011');
  await open(page, 'math-film');
  await operate(page, '播放');
  await expect(page.getByRole('button', { name: '暂停' })).toBeAttached();
  await watch(page, 10);
  for (const rate of ['1.25x', '1.5x', '2x']) {
    await operate(page, '倍速');
    await expect(page.getByText(rate)).toBeAttached();
  }
  await watch(page, 20, 2);
  await operate(page, '暂停');
  await expect.poll(watched).toBeGreaterThanOrEqual(50);
  expect(await watched()).toBeLessThan(60);

  await page.getByRole('button', { name: '刷新' }).click();
  await expect(page.getByText('00:5', { exact: false }).first()).toBeVisible();
  await operate(page, '播放');
  await watch(page, 5);
  await expect(page.getByRole('button', { name: '已完成' })).toBeVisible();
});
