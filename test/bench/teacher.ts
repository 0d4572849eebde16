import type { Page } from '@playwright/test';
import { chooseSchool, signIn } from '../journeys/steps';

/** From the start of the app to the courses of a teacher. */
export async function openCourses(page: Page) {
  // The compiler calls this helper in functions that run in the page.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.goto('/');
  await chooseSchool(page);
  await signIn(page, '13800000001');
  await page.getByText('我的课程').first().click();
}

/** Scrolls through the list that shows, and gives the milliseconds that only one frame in twenty exceeds. */
export const slowFrame = (page: Page) =>
  page.evaluate(async () => {
    const list = [...document.querySelectorAll('div')]
      .filter(
        (found) => found.scrollHeight > found.clientHeight + 200 && getComputedStyle(found).overflowY !== 'hidden',
      )
      .find((found) => found.checkVisibility());
    if (!list) throw new Error('Nothing scrolls here');
    const frames: number[] = [];
    for (let last = performance.now(), end = last + 3000; last < end; ) {
      list.scrollBy(0, 60);
      await new Promise(requestAnimationFrame);
      frames.push(performance.now() - last);
      last = performance.now();
    }
    return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? 0;
  });
