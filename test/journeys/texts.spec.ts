import type { Page } from '@playwright/test';
import { enterCourse, expect, inside, test } from './fixtures';

const openNote = (page: Page) => page.goto('/from-web?web_path=/mycourse/math/resource/math-note');

test('a teacher writes a note and leaves at once; a student reads it', async ({ signedIn }) => {
  const teacher = await signedIn('13800000001');
  await openNote(teacher);
  await inside(teacher).getByRole('textbox', { name: '笔记' }).getByText('例：').click();
  await teacher.keyboard.press('End');
  await teacher.keyboard.press('Enter');
  // The keyboards of phones paste like this.
  await teacher.keyboard.insertText('预习\n下次课讨论左');
  await teacher.keyboard.type('极限。');
  await teacher.getByRole('button', { name: '返回' }).click();

  const student = await signedIn('13800000011');
  await openNote(student);
  const note = inside(student).getByRole('document', { name: '笔记' });
  await expect(note).toContainText('下次课讨论左极限。');
  await expect(note.getByText('极限', { exact: true })).toHaveCSS('font-weight', '600');
  await expect(inside(student).getByRole('textbox')).toHaveCount(0);
});

test('two teachers have a note open; what the first one adds stays when the second one writes', async ({
  signedIn,
}) => {
  const [first, second] = await Promise.all([signedIn('13800000001'), signedIn('13800000002')]);
  const note = (page: Page) => inside(page).getByRole('textbox', { name: '笔记' });
  const write = async (page: Page, words: string) => {
    await note(page).getByText('例：').click();
    await page.keyboard.press('End');
    await page.keyboard.type(words);
  };
  for (const page of [first, second]) {
    await openNote(page);
    await expect(note(page)).toContainText('例：');
  }
  await write(first, '甲');
  await first.getByRole('button', { name: '返回' }).click();
  await note(second).getByText('例：').click();
  await expect(note(second)).toContainText('甲');
  await write(second, '乙');
  await openNote(first);
  await expect(note(first)).toContainText('甲乙');
});

type Bridge = { Toolkits: { onOpenWebview(...page: unknown[]): void } };

test('a teacher changes a question and adds one; both are there the next time', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await enterCourse(page);
  const box = (name: string) => inside(page).getByRole('textbox', { name });

  await page.getByRole('button', { name: '课堂测验 更多' }).click();
  await page.getByRole('button', { name: '问答编辑' }).click();
  await inside(page).getByRole('button', { name: /^1\. / }).click();
  await inside(page).getByRole('button', { name: '删除选项A' }).click();
  await box('选项A').click();
  await page.keyboard.press('End');
  await page.keyboard.type('x');
  await inside(page).getByRole('button', { name: '主观题', exact: true }).click();
  await box('题干').click();
  await page.keyboard.type('什么是导数？');
  await inside(page).getByRole('spinbutton', { name: '分值' }).fill('2.5');
  await inside(page).getByRole('button', { name: '返回' }).click();

  // Another page may open it, too.
  await page.getByRole('button', { name: '知识结构', exact: true }).click();
  await expect(inside(page).getByRole('heading', { name: '思维导图' })).toBeVisible();
  await inside(page)
    .locator('body')
    .evaluate(() =>
      (window as never as Bridge).Toolkits.onOpenWebview('#/examEditor/math/quote-math-quiz', '', true, true, true),
    );
  await expect(inside(page).getByRole('button', { name: /^3\. 主观题 2\.5分 什么是导数？/ })).toBeVisible();
  await inside(page).getByRole('button', { name: /^1\. / }).click();
  await expect(box('选项A')).toHaveText('2x');
  await expect(box('选项B')).toHaveCount(0);
});
