/*
 * Opens the resources of a course row by row, as a teacher and as a student, and checks that a
 * fitting view appears and that going back shows the list again. `people` gives the rows to press
 * for both. The loop at the end makes one test of each entry.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, test, webPage } from './fixtures';

const player = (page: Page) => page.getByRole('button', { name: '播放', exact: true });
const picture = (page: Page) => page.getByRole('img', { name: '图片' });
/**
 * The same note is a text field for the teacher and a plain document for the student.
 */
const text = (role: 'textbox' | 'document') => (page: Page) => webPage(page).getByRole(role, { name: '笔记' });
const heading = (name: string) => (page: Page) => webPage(page).getByRole('heading', { name });

/** The rows to press one after the other, and what each opens; folders stay open. */
type Way = [pressed: string, shown?: (page: Page) => ReturnType<typeof player>][];

const forAll: Way = [
  ['教学进度.pdf', heading('文档预览')],
  ['知识结构', heading('思维导图：知识结构')],
  ['为什么需要极限？', heading('讨论：为什么需要极限？')],
  ['导数的几何意义.mp4', player],
  ['数学史话.mp3', player],
];
/**
 * Order counts: a folder stands before the rows inside it, which are found only once it is open.
 */
const people: [who: string, phone: string, Way][] = [
  [
    'teacher',
    '13800000001',
    [
      ...forAll,
      ['课堂测验', heading('作业/测练：课堂测验')],
      ['极限的教学设计', heading('教学设计：极限的教学设计')],
      ['第一章 函数与极限'],
      ['极限的定义', text('textbox')],
      ['例题'],
      ['板书.png', picture],
    ],
  ],
  [
    'student',
    '13800000011',
    [
      ...forAll,
      ['第一章 函数与极限'],
      ['极限的定义', text('document')],
      ['第一次作业', heading('作答：第一次作业')],
      ['函数与极限.pptx', (page) => page.getByText('知识点')],
    ],
  ],
];

for (const [who, phone, way] of people) {
  test(`a ${who} opens each kind of resource of a course, and comes back to it`, async ({ signedIn }) => {
    // Many screens in a row.
    test.slow();
    const page = await signedIn(phone);
    await enterCourse(page);
    for (const [name, shown] of way) {
      const row = page.getByRole('button', { name, exact: true });
      await row.click();
      // A folder opens in place, so going back here would leave the list.
      if (!shown) continue;
      await expect(shown(page)).toBeVisible();
      await page.goBack();
      await expect(row).toBeVisible();
    }
  });
}
