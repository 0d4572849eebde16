import type { Page } from '@playwright/test';
import { median, openCourses, waitForText } from './teacher';

const RUNS = 9;

/** Milliseconds from the address to the rows of the course list, for a signed-in teacher. */
export async function measureReturn(page: Page) {
  const course = '高等数学';
  await openCourses(page);
  await waitForText(page, course);
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    const next = await page.context().newPage();
    const start = performance.now();
    await next.goto('/course', { waitUntil: 'commit' });
    await waitForText(next, course);
    times.push(performance.now() - start);
    await next.close();
  }
  return median(times);
}
