/*
 * Covers a user's own documents: sharing by link, the recycle bin, reading passwords and enlarged
 * text. The tests rely on the same note, which is shared first and then opened through its link,
 * by a colleague or by the owner. Every test has its own school, so a password or a share set in
 * one does not reach another.
 */
import type { Page } from '@playwright/test';
import { expect, test, webPage } from './fixtures';
import { expectToast, press } from './steps';

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
const NOTE = '教研笔记';

async function choose(page: Page, document: string, entry: string) {
  await press(page, `${document} 更多`);
  await press(page, entry);
}
const showTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();
const follow = (page: Page, link: string) => page.goto(`/from-web?web_path=${link}`);

test('a teacher shares a note by its link, and then stops sharing it', async ({ signedIn }) => {
  const [teacher, assistant] = await Promise.all([signedIn(TEACHER), signedIn(ASSISTANT)]);
  // Needed for reading the copied link back from the clipboard below.
  await teacher.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await press(teacher, '我的文档');
  await choose(teacher, NOTE, '分享');
  await press(teacher, '开始分享');
  await expectToast(teacher, '复制分享链接成功', () => press(teacher, '复制链接'));
  const link = await teacher.evaluate(() => navigator.clipboard.readText());

  await assistant.goto(link);
  await expect(webPage(assistant).getByRole('document', { name: '笔记' })).toBeVisible();
  await expectToast(teacher, '取消分享成功', () => press(teacher, '取消分享'));
  // The note was already open on this page, so the link is opened anew to see that it has expired.
  await follow(assistant, link);
  await expect(assistant.getByText('分享已失效，无法进行预览')).toBeVisible();
});

test('a deleted folder is restored; a reading password is also asked of its owner, even behind a link', async ({
  signedIn,
}) => {
  const page = await signedIn(TEACHER);
  await press(page, '我的文档');
  await press(page, '+新增');
  await press(page, '文件夹');
  await choose(page, '新建文件夹', '删除');
  await press(page, '确认');
  await expect(page.getByRole('button', { name: '新建文件夹', exact: true })).toHaveCount(0);
  await showTab(page, '回收站');
  await page.getByRole('checkbox', { name: '选择 新建文件夹' }).click();
  await press(page, '恢复资源');
  await showTab(page, '我的文档');
  await press(page, '新建文件夹');
  await expect(page.getByText('暂无数据')).toBeVisible();
  await page.goBack();

  // Sharing is started first because the note is opened by its sharing link further down.
  await choose(page, NOTE, '分享');
  await press(page, '开始分享');
  await press(page, '关闭');
  await choose(page, NOTE, '阅读密码');
  await page.getByPlaceholder('请输入密码').fill('reading-1');
  await page.getByPlaceholder('请输入确认密码').fill('reading-1');
  await press(page, '确定');
  // Shows that the password is in force before the link is followed.
  await expect(page.getByRole('button', { name: `${NOTE} 取消阅读密码` })).toBeVisible();

  await follow(page, '/mynote/sharing/doc-note');
  await press(page, NOTE);
  await page.getByPlaceholder('请输入密码').fill('reading-2');
  // The dialog must survive a wrong password, since the right one goes into the same field.
  await expectToast(page, '您输入的密码不对', () => press(page, '确定'));
  await page.getByPlaceholder('请输入密码').fill('reading-1');
  await press(page, '确定');
  await expect(webPage(page).getByRole('document', { name: '笔记' })).toBeVisible();
});

test('where the browser enlarges texts, rows grow with them', async ({ signedIn }) => {
  const page = await signedIn(TEACHER);
  await page.addStyleTag({ content: 'html { text-size-adjust: 200% !important }' });
  await press(page, '我的文档');
  // Measures from the bottom of the first row's date to the top of the next name. A date at 100
  // with a height of 20 and a name at 130 give 10; overlapping rows give a negative number.
  const gapBelowFirstRow = async () => {
    const date = await page.getByText('创建时间: ').first().boundingBox();
    const nextName = await page.getByText('公开课资料').boundingBox();
    return date && nextName && nextName.y - date.y - date.height;
  };
  await expect.poll(gapBelowFirstRow).toBeGreaterThan(0);
});
