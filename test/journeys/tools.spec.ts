/*
 * These journeys use two tools of a course, which openTool reaches through the course's menu. In
 * the first, a student and a teacher have the app open side by side, and each continues with what
 * the other has just done. The second stays with one teacher and makes the school fail or delay
 * single requests, to check that the form neither loses its text nor sends an incomplete one.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, test, webPage } from './fixtures';
import { addPicture, expectToast, press, visibleButton } from './steps';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

// Many steps, by two people.
test.slow();

async function openTool(page: Page, name: string) {
  await enterCourse(page);
  await press(page, '课程工具', name);
}

test('a teacher opens an appraisal, a student takes part, and the teacher reads the result', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  await openTool(teacher, '评价活动');
  await teacher.getByRole('tab', { name: '未开始(1)' }).click();
  await press(teacher, '立即开始');
  await expectToast(teacher, '立即开始评价活动成功', () =>
    teacher.getByRole('dialog').getByRole('button', { name: '立即开始' }).click(),
  );
  // The numbers in the tabs are part of the check: the started appraisal leaves 未开始(1) and joins
  // the one already in progress, which makes two.
  await teacher.getByRole('tab', { name: '进行中(2)' }).click();

  await openTool(student, '评价活动');
  await visibleButton(student, '参与评价').last().click();
  const score = webPage(student).getByRole('spinbutton');
  await score.pressSequentially('42.5');
  await webPage(student).getByRole('button', { name: '提交' }).click();
  await expect(webPage(student).getByText('已提交')).toBeVisible();
  await webPage(student).getByRole('button', { name: '返回' }).click();
  await expect(student.getByText('已提交')).toBeVisible();

  await visibleButton(teacher, '查看详情').last().click();
  await expect(webPage(teacher).getByText('42.5分')).toBeVisible();
  await webPage(teacher).getByRole('button', { name: '返回' }).click();
  await expect(teacher.getByText('已提交人数：1人')).toBeVisible();
});

test('a reflection asks before it is left, stays in the form after a failure, is saved by the next try, and can be searched', async ({
  signedIn,
  school,
}) => {
  const page = await signedIn(TEACHER);
  await openTool(page, '教学反思');
  await press(page, '添加教学反思');
  await webPage(page).getByRole('textbox', { name: '教学反思' }).pressSequentially('多留时间讨论');
  await webPage(page).getByRole('button', { name: '返回' }).click();
  await press(page, '继续填写');
  await webPage(page).getByLabel('标题', { exact: true }).first().fill('期末总结');
  await school.fail('resource/myRethink', { body: { success: false, code: 50001, message: 'no' } });
  await webPage(page).getByRole('button', { name: '提交' }).click();
  await expect(page.getByText('教学反思期末总结因“网络无连接”提交失败，请重新提交')).toBeVisible();
  const text = webPage(page).getByLabel('教学反思', { exact: true });
  await school.delay('store', 3000);
  await addPicture(page);
  // The picture is held back for 3000 ms. The form can't be sent during that time, and once the
  // button works again, the figure must be in the text.
  await expect(webPage(page).getByRole('button', { name: '提交' })).toBeDisabled();
  await expect(webPage(page).getByRole('button', { name: '提交' })).toBeEnabled();
  await expect(text.locator('figure')).toBeAttached();
  // The slow answer leaves time to type while the form is being sent.
  await school.delay('resource/myRethink', 1000);
  await expectToast(page, '教学反思期末总结提交成功', async () => {
    await text.click();
    // Without moving the focus out of the text.
    await webPage(page).getByRole('button', { name: '提交' }).dispatchEvent('click');
    // The focus is still in the text, so the keys go there. It must take no input while the form
    // is sent, or these words would be missing from the saved reflection.
    await page.keyboard.type('，少讲');
    expect(await text.textContent()).toBe('多留时间讨论');
  });

  await press(page, '搜索');
  await page.getByPlaceholder('请输入要搜索的关键字').fill('期末');
  await expect(visibleButton(page, '期末总结')).toHaveCount(1);
  await press(page, '期末总结');
  await expect(webPage(page).getByText('多留时间讨论')).toBeVisible();
});
