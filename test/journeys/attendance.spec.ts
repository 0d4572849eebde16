/*
 * Follows a student and a teacher through one lesson in two pages, first the check-in and then the
 * raising of hands. The code travels from the teacher's screen into the student's keypad by way of
 * the test, and what one side does is then looked for on the other.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';
import { expectToast, press } from './steps';

async function openCourse(page: Page) {
  await page.getByRole('button', { name: '我的课程' }).click();
  await page
    .getByRole('button', { name: /高等数学/ })
    .first()
    .click();
}

test('a student checks in by code and raises a hand; the teacher sees both at once', async ({ signedIn }) => {
  const [teacher, student] = await Promise.all([signedIn('13800000001'), signedIn('13800000011')]);
  await Promise.all([openCourse(teacher), openCourse(student)]);
  // The dialog with an announcement.
  await press(student, '我知道了');
  await Promise.all([press(teacher, '进入课堂'), press(student, '进入课堂')]);

  await press(teacher, /签到$/);
  await press(teacher, /^签到$/);
  // The code is the text made of exactly six digits. For 123456 the student taps 1, 2 and 3, and
  // types 456.
  const code = (await teacher.getByText(/^\d{6}$/).textContent()) ?? '';
  await press(student, /签到$/);
  await press(student, /签到码签到$/);
  await press(student, /^签到码/);
  for (const digit of code.slice(0, 3)) await press(student, digit);
  // The physical keyboard works, too.
  await expectToast(student, '签到码签到成功', () => student.keyboard.type(code.slice(3)));
  await teacher.getByRole('tab', { name: '签到详情' }).click();
  await expect(teacher.getByText('签到 ( 1 / 2 )')).toBeVisible();
  await press(teacher, '结束签到');
  await press(teacher, '确定');
  await expect(teacher.getByRole('heading', { name: '课堂签到' })).toBeVisible();
  await teacher.goBack();

  await press(teacher, /举手$/);
  // Stopped first, so that the student's attempt is refused before it is allowed.
  await press(teacher, '停止举手');
  await press(student, '菜单');
  await press(student, /举手$/);
  await expect(student.getByText('教师未开启举手活动')).toBeVisible();
  await press(teacher, '开始举手');
  await press(student, '我要举手');
  await press(teacher, '陈小明');
  await expect(student.getByText('您已被老师选中')).toBeVisible();
});
