import type { Page } from '@playwright/test';
import { chooseSchool, signIn } from '../journeys/steps';

/** From the start of the app to the home tab. */
export async function start(page: Page, phone: string) {
  // The compiler calls this helper in functions that run in the page.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.goto('/');
  await chooseSchool(page);
  await signIn(page, phone);
}

/** On to the courses of a teacher. */
export async function openCourses(page: Page) {
  await start(page, '13800000001');
  await page.getByText('我的课程').first().click();
}

/** Milliseconds that only one frame in twenty exceeds, while the list that shows scrolls or, without that, by itself. */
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

/** Looks at every frame, where a locator pauses longer and longer between its looks. */
export const shown = (page: Page, text: string) =>
  page.waitForFunction(
    (wanted) =>
      [...document.querySelectorAll('[dir=auto]')].some(
        (found) => found.textContent?.includes(wanted) && found.checkVisibility(),
      ),
    text,
  );
