import type { Page } from '@playwright/test';
import { chooseSchool, signIn } from '../journeys/steps';

/** Opens the app and signs in. */
export async function start(page: Page, phone: string) {
  // The compiler adds calls of this helper to functions that run in the page.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.goto('/');
  await chooseSchool(page);
  await signIn(page, phone);
}

/** The same for a teacher, who then opens the course list. */
export async function openCourses(page: Page) {
  await start(page, '13800000001');
  await page.getByText('我的课程').first().click();
}

/** The 95th percentile of frame times in milliseconds, while the visible list scrolls or without scrolling. */
export const slowFrame = (page: Page, { scrolls = true, time = 3000 } = {}) =>
  page.evaluate(
    async ({ scrolls, time }) => {
      const list = [...document.querySelectorAll('div')]
        .filter(
          (found) => found.scrollHeight > found.clientHeight + 200 && getComputedStyle(found).overflowY !== 'hidden',
        )
        .find((found) => found.checkVisibility());
      if (scrolls && !list) throw new Error('Nothing scrolls here');
      const frames: number[] = [];
      for (let last = performance.now(), end = last + time; last < end; ) {
        if (scrolls) list?.scrollBy(0, 60);
        await new Promise(requestAnimationFrame);
        frames.push(performance.now() - last);
        last = performance.now();
      }
      return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0;
    },
    { scrolls, time },
  );

export const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

/** Waits for a text. Checks at every frame, while a locator polls at growing intervals. */
export const waitForText = (page: Page, text: string) =>
  page.waitForFunction(
    (expected) =>
      [...document.querySelectorAll('[dir=auto]')].some(
        (found) => found.textContent?.includes(expected) && found.checkVisibility(),
      ),
    text,
  );
