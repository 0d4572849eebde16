/*
 * Follows two things a user does with their own account: changing nickname and password, and
 * joining a course with a picture of its QR code. In the first, the new password is proved by
 * signing in twice, once without giving it and once with it. The second passes a screenshot of the
 * teacher's page, held in memory, to the other user's file chooser.
 */
import { expect, signIn, test } from './fixtures';
import { expectToast } from './steps';

const PHONE = '13800000001';

test('a teacher changes their nickname and their password', async ({ signedIn }) => {
  const page = await signedIn(PHONE);
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByRole('button', { name: '王老师' }).click();
  await page.getByRole('button', { name: '昵称' }).click();
  await page.getByPlaceholder('请输入昵称').fill('王教授');
  await page.getByRole('button', { name: '完成' }).click();
  await page.getByRole('button', { name: /昵称.*王教授/ }).waitFor();

  await page.getByRole('button', { name: '登录密码' }).click();
  await page.getByPlaceholder(/旧密码/).focus();
  await expectToast(page, '密码修改成功，请使用新密码重新登入', async () => {
    // Old password, new one, new one again: the keyboard alone carries on, as Enter has to move to
    // the next field and, after the last, submit.
    for (const password of ['Orvia2026', 'Orvia2027', 'Orvia2027']) {
      await page.keyboard.type(password);
      await page.keyboard.press('Enter');
    }
  });
  await signIn(page, PHONE);
  await expect(page.getByRole('tab', { name: '首页' })).toHaveCount(0);
  await signIn(page, PHONE, 'Orvia2027');
  await expect(page.getByText('王教授')).toBeVisible();
});

test("a user joins a course by scanning a picture of its teacher's QR code", async ({ signedIn }) => {
  const [teacher, newcomer] = await Promise.all([signedIn(PHONE), signedIn('13800000041')]);
  await teacher.getByRole('button', { name: '我的课程' }).click();
  await teacher.getByRole('button', { name: '人工智能导论' }).first().click();
  await teacher.getByRole('button', { name: '课程二维码' }).click();
  // The screenshot must not be taken before the view with the code has opened.
  await expect(teacher.getByText(/^课程编号/)).toBeVisible();
  const buffer = await teacher.screenshot();

  await newcomer.getByRole('button', { name: '我的课程' }).click();
  await newcomer.getByRole('button', { name: '加入课程' }).click();
  await newcomer.getByRole('button', { name: '扫一扫' }).click();
  const known = newcomer.getByRole('button', { name: '知道了' });
  await known.click();
  await newcomer.getByRole('button', { name: '从相册中选择' }).click();
  // Set up before the click that opens the chooser, as the event would be missed otherwise.
  const chooser = newcomer.waitForEvent('filechooser');
  await known.click();
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer });
  await newcomer.getByRole('button', { name: '是', exact: true }).click();
  await expectToast(newcomer, '加入申请已发送', () => newcomer.getByRole('button', { name: '确定' }).click());
});
