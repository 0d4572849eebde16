/*
 * Measures how a course with many resources opens and scrolls. The rows are made up here and
 * answer the app's request in the browser, so the school's own resources play no part. The same
 * course is then opened five times, and the slow frame is taken on the screen of the last opening.
 */
import type { Page } from '@playwright/test';
import { openCourses, slowFrame } from './teacher';

const FOLDER = 1;
const FILE = 6;

/** Half of the top-level rows are folders with two files. */
function resource(index: number) {
  // Rows repeat in fours: 0 is a folder, 1 and 2 are files in it, and 3 is a file at the top
  // level. So 5 and 6 belong to node-4, and 7 to the root.
  const place = index % 4;
  return {
    id: `node-${index}`,
    parent_id: place === 1 || place === 2 ? `node-${index - place}` : 'root',
    group_id: 'math',
    name: place ? `讲义${index}.pdf` : `章节${index}`,
    type: place ? FILE : FOLDER,
    sort_position: index,
    public: 2,
    finish_teaching: index % 2,
    tag: index % 8 ? '' : '课前',
  };
}
/**
 * The row that the top-level rows name as their parent. It comes on top of `count`: 100 resources
 * make 101 rows.
 */
const root = { id: 'root', parent_id: '1', group_id: 'math', name: '', type: FOLDER };

/** Milliseconds until a course with this many resources shows, and for a slow frame while scrolling. */
export async function measureTree(page: Page, count: number) {
  const data = [root, ...Array.from({ length: count }, (_, index) => resource(index))];
  // Must be set before the course is opened, or the first request would reach the school.
  await page.route('**/resource/queryCourseResources*', (route) =>
    route.fulfill({ json: { success: true, code: 200, message: '', data } }),
  );
  await openCourses(page);
  const course = page.getByRole('button', { name: '高等数学' }).first();
  const openings: number[] = [];
  for (let opening = 0; opening < 5; opening++) {
    if (opening) await page.goBack();
    await course.waitFor();
    const start = performance.now();
    await course.click();
    await page.getByText('章节0', { exact: true }).waitFor();
    openings.push(performance.now() - start);
  }
  // The third of five sorted times is the median, so one slow opening, such as the first, doesn't
  // decide the result.
  return { opening: openings.sort((a, b) => a - b)[2] ?? 0, frame: await slowFrame(page) };
}
