/*
 * Keeps a teacher's to-do list open while a second user applies to join a course, expects the
 * application to appear there without a reload, and follows it to the screen for new members and
 * back.
 */
import { expect, test } from './fixtures';

test('a teacher sees a new application in the open list of to-dos at once, and opens it', async ({ signedIn }) => {
  const teacher = await signedIn('13800000001');
  await teacher.getByRole('tab', { name: '消息' }).click();
  const channel = teacher.getByRole('button', { name: '待办事项' });
  await channel.click();
  const application = teacher.getByRole('button', { name: /^人工智能导论 赵同学 申请加入课程/ });
  // An entry that exists already shows that the list has loaded; on an empty screen the count of 0
  // below would prove nothing.
  await expect(teacher.getByText('课程合并申请')).toBeVisible();
  await expect(application).toHaveCount(0);

  const applicant = await signedIn('13800000041');
  await applicant.getByRole('button', { name: '我的课程' }).click();
  await applicant.getByRole('button', { name: '加入课程' }).click();
  await applicant.getByPlaceholder('请输入课程编号').fill('100004');
  await applicant.getByText('人工智能导论').click();
  await applicant.getByText('是', { exact: true }).click();
  await applicant.getByRole('button', { name: '确定' }).click();

  await expect(application).toBeVisible();
  await teacher.getByRole('button', { name: '去课程中处理' }).first().click();
  await expect(teacher.getByRole('heading', { name: '添加新成员' })).toBeVisible();
  await teacher.goBack();
  await teacher.goBack();
  await expect(channel).toBeVisible();
});
