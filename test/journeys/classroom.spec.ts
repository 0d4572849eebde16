/*
 * Plays one live class in two browser pages at once and checks that an action on either side shows
 * up on the other. The school's data is changed before anyone signs in, so both apps start from
 * it. From then on the steps alternate: the teacher acts, and the student's page is expected to
 * follow without a reload.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';
import { closeMenu, enterCourse } from './steps';

const heading = (page: Page, name: string) => page.getByRole('heading', { name });

test('a teacher begins a class, a student follows it on their own phone, and both leave when it ends', async ({
  school,
  signedIn,
}) => {
  // With a single teaching class, the live class starts without a choice.
  await school.change('liveClasses', 'class-1', { end_time: '2026-01-01 10:00:00' });
  await school.change('classes', 'math-2', { group_id: 'other' });
  const [teacher, student] = await Promise.all([signedIn('13800000001'), signedIn('13800000011')]);

  await enterCourse(teacher);
  await teacher.getByRole('button', { name: '开始上课' }).click();
  await expect(teacher.getByText('暂未选择数据')).toBeVisible();
  await enterCourse(student);
  await student.getByRole('button', { name: '进入课堂' }).click();
  await closeMenu(student);
  await expect(student.getByText('请专注听讲')).toBeVisible();

  await teacher.getByRole('button', { name: '展开教学序列' }).click();
  await teacher.getByRole('button', { name: '教学进度.pdf' }).click();
  await closeMenu(teacher);
  await expect(heading(student, '教学进度.pdf')).toBeVisible();
  await teacher.getByRole('button', { name: '课堂同步' }).click();
  await expect(student.getByText('同步中')).toBeVisible();

  // The student moves to another screen, so the next activity arrives while hand raising covers
  // the followed one. Going back must then reveal the new activity, not the PDF that was open
  // before.
  await student.getByRole('button', { name: '菜单' }).click();
  await student.getByRole('button', { name: '举手' }).click();
  await expect(heading(student, '举手')).toBeVisible();
  await teacher.getByRole('button', { name: '下一活动' }).click();
  await expect(heading(teacher, '知识结构')).toBeVisible();
  await student.goBack();
  await expect(heading(student, '知识结构')).toBeVisible();

  await teacher.getByRole('button', { name: '菜单' }).click();
  await teacher.getByRole('button', { name: '结束课堂' }).click();
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(teacher.getByRole('button', { name: '开始上课' })).toBeVisible();
  // The student has done nothing here: the end of the class must reach the page by itself.
  await expect(student.getByText('课堂已关闭')).toBeVisible();
  await student.getByRole('button', { name: '确定' }).click();
  await expect(student.getByRole('button', { name: '作业任务' })).toBeVisible();
});
