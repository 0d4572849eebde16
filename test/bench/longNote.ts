import type { Page } from '@playwright/test';
import type { Server } from '../devices';
import { webPage } from '../journeys/steps';
import { start } from './teacher';

const LINES = 20;
const LINE = '当自变量无限接近一点时，函数值无限接近的那个数叫做极限；左极限和右极限都存在且相等。';
const LETTERS = 60;

/** Milliseconds of CPU time for each letter typed into a note of this many pages. */
export async function measureTyping({ school }: Server, page: Page, pages: number) {
  const blocks = Array.from({ length: LINES * pages }, (_, index) => ({
    type: 'paragraph',
    text: `${index}. ${LINE}`,
  }));
  const note = school.resources.find(({ id }) => id === 'math-note');
  if (note) note.resource = { content: JSON.stringify({ entityMap: {}, blocks }) };
  await start(page, '13800000001');
  await page.getByText('我的课程').first().waitFor();
  await page.goto('/from-web?web_path=/mycourse/math/resource/math-note');
  await webPage(page)
    .getByRole('textbox', { name: '笔记' })
    .getByText(`${LINES / 2}. `)
    .first()
    .click();
  await page.keyboard.press('End');
  // The first letters also store the whole text on the device.
  await page.keyboard.type('例如', { delay: 200 });

  const devtools = await page.context().newCDPSession(page);
  // CPU time, because other processes may use the machine.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const cpuTime = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0;
  };
  const before = await cpuTime();
  await page.keyboard.type('字'.repeat(LETTERS), { delay: 150 });
  return (1000 * ((await cpuTime()) - before)) / LETTERS;
}
