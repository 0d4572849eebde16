import type { Page } from '@playwright/test';
import { enterCourse, expect, test } from './fixtures';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

/** The line of a task in the list that the student has open. */
const task = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('..');

async function choose(teacher: Page, name: string, entry: string) {
  await teacher.getByRole('button', { name: `${name} 更多` }).click();
  await teacher.getByRole('button', { name: entry }).click();
}

test('a task goes round between a teacher and a student until it is taken back', async ({ signedIn }) => {
  test.slow();
  const [teacher, student] = await Promise.all([signedIn(TEACHER), signedIn(STUDENT)]);
  await Promise.all([enterCourse(teacher), enterCourse(student)]);
  await student.getByText('作业任务').click();
  await expect(task(student, '第一次作业')).toContainText('进行中');

  await choose(teacher, '教学进度.pdf', '发布任务');
  await teacher.getByRole('button', { name: '确定' }).click();
  await student.getByRole('button', { name: '教学进度.pdf' }).click();
  await student.getByRole('button', { name: '点我完成任务' }).click();
  await expect(student.getByText('任务已完成')).toBeVisible();
  await student.goBack();
  await expect(task(student, '教学进度.pdf')).toContainText('已完成');

  await teacher.getByRole('button', { name: '自主观看' }).first().click();
  await expect(teacher.getByText('完成数量: 1/2')).toBeVisible();
  await teacher.goBack();

  await choose(teacher, '教学进度.pdf', '修改发布');
  await teacher.getByRole('button', { name: /^截止时间/ }).click();
  const picker = teacher.getByRole('dialog', { name: '截止时间' });
  await picker.getByRole('slider', { name: '年' }).press('ArrowDown');
  await picker.getByRole('button', { name: '确定' }).click();
  await expect(picker).toHaveCount(0);
  const [end = ''] = /\d{4}-\d\d-\d\d/.exec(await teacher.getByRole('button', { name: /^截止时间/ }).innerText()) ?? [];
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(task(student, '教学进度.pdf')).toContainText(`-${end.replaceAll('-', '/')} 23:59:59`);

  await choose(teacher, '教学进度.pdf', '修改发布');
  await teacher.getByRole('button', { name: '全部撤回' }).click();
  await teacher.getByRole('button', { name: '是' }).click();
  await expect(student.getByRole('button', { name: '教学进度.pdf' })).toHaveCount(0);
});

test('a test that a teacher ends early is over for the students', async ({ signedIn }) => {
  test.slow();
  const [teacher, student] = await Promise.all([signedIn(TEACHER), signedIn(STUDENT)]);
  await Promise.all([enterCourse(teacher), enterCourse(student)]);
  await student.getByText('作业任务').click();
  await choose(teacher, '课堂测验', '发布任务');
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(task(student, '课堂测验')).toContainText('进行中');
  await choose(teacher, '课堂测验', '修改发布');
  await teacher.getByRole('button', { name: '结束答题' }).click();
  await teacher.getByRole('dialog').getByRole('button', { name: '结束答题' }).click();
  await expect(task(student, '课堂测验')).toContainText('已截止');
});
