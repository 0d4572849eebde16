/*
 * Times a course list of a chosen length in the browser. The request for the groups is answered
 * with generated courses, and the teacher helpers open the list that shows them. Clicks on the
 * school tabs are then timed inside the page, and slowFrame scrolls the same list afterwards.
 */
import type { Page } from '@playwright/test';
import { openCourses, slowFrame } from './teacher';

const DAY = 24 * 60 * 60 * 1000;
const day = (days: number) => new Date(Date.now() + days * DAY).toISOString().slice(0, 19).replace('T', ' ');
const SCHOOLS = ['示范大学', '海滨师范学院', '北方工业大学'];

const course = (index: number) => ({
  id: `course-${index}`,
  name: `课程${index}`,
  key: String(index),
  role: 3,
  site_id: `site-${index}`,
  origin_type: '2',
  public_type: '3',
  course_property: '1',
  created_at: day(-index / 50),
  start_time: day(-1),
  end_time: day(30),
  school_id: String(index % SCHOOLS.length),
  school_name: SCHOOLS[index % SCHOOLS.length],
  teachers: [{ role: 3, nickname: '王老师' }],
  member_count: index,
});

/** Milliseconds to filter a list of this many courses, and for a slow frame while scrolling. */
export async function measureList(page: Page, count: number) {
  const data = Array.from({ length: count }, (_, index) => course(index));
  // Routes catch only requests made after this, so it comes before the list is opened.
  await page.route('**/group/teacher/groups*', (route) =>
    route.fulfill({ json: { success: true, code: 200, message: '', data } }),
  );
  await openCourses(page);
  await page.getByText('课程0', { exact: true }).waitFor();

  const filter = await page.evaluate(async (schools) => {
    // The frame callback runs before its frame is painted; the timeout set in it runs after, so
    // the time includes the rendering.
    const nextPaint = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    const filters: number[] = [];
    for (const name of [...schools, ...schools, ...schools]) {
      const tab = [...document.querySelectorAll<HTMLElement>('[role=tab]')].find((found) => found.textContent === name);
      const start = performance.now();
      tab?.click();
      await nextPaint();
      filters.push(performance.now() - start);
    }
    // Three rounds over three schools give nine times; sorted, index 4 is the median.
    return filters.sort((a, b) => a - b)[Math.floor(filters.length / 2)] ?? 0;
  }, SCHOOLS);
  return { filter, frame: await slowFrame(page) };
}
