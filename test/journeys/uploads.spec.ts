/*
 * This journey starts uploads in a course and among the teacher's documents, and goes on using the
 * app while a delay keeps one of them running. The status element names the upload in progress,
 * and the lists show where each file ends up.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, test } from './fixtures';
import { press } from './steps';

async function upload(page: Page, name: string, ...way: string[]) {
  // The wait must begin before the press that opens the file chooser, or the event could be
  // missed.
  const choosing = page.waitForEvent('filechooser');
  await press(page, ...way);
  await (await choosing).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from(name) });
}

test('a teacher can use the app during uploads, and sign out in the middle of one', async ({ signedIn, school }) => {
  const page = await signedIn('13800000001');
  const sign = page.getByRole('status');
  await enterCourse(page);
  await school.delay('store', 6000);
  await upload(page, '讲义.pdf', '新增', '本地资源');
  await expect(sign).toHaveText('正在上传 讲义.pdf');
  await page.goBack();
  await page.goBack();
  await press(page, '我的文档');
  await upload(page, '草稿.pdf', '+新增', '本地上传');
  await expect(page.getByRole('button', { name: '草稿.pdf', exact: true })).toBeVisible();
  // The second file is already listed while the first is still held back, so one slow upload
  // doesn't block another.
  await expect(sign).toHaveText('正在上传 讲义.pdf');

  const asked = page.waitForEvent('dialog');
  // Dismissing the question cancels the reload, so the page lives on and the upload can finish.
  // Both listeners must be set before the reload begins.
  page.once('dialog', (question) => question.dismiss());
  await page.evaluate(() => location.reload());
  expect((await asked).type()).toBe('beforeunload');
  await expect(page.getByText('资源创建成功')).toBeVisible();
  await expect(sign).toHaveCount(0);
  await expect(page.getByRole('button', { name: '讲义.pdf', exact: true })).toHaveCount(0);
  await page.goBack();
  await enterCourse(page);
  await expect(page.getByRole('button', { name: '讲义.pdf', exact: true })).toBeVisible();

  await school.delay('store', 6000);
  await upload(page, '教案.pdf', '新增', '本地资源');
  await expect(sign).toBeVisible();
  await page.goBack();
  await page.goBack();
  await page.getByRole('tab', { name: '我的' }).click();
  await press(page, '退出Orvia', '离开');
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
});
