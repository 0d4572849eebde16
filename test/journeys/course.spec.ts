/*
 * Follows course content and announcements from the teacher's page to the student's. In each test
 * both people stay signed in, and the student's page is checked after the teacher's changes,
 * partly without any action there and partly after entering the course again. The steps build on
 * each other: the note must leave its folder before the folder is deleted, and an announcement
 * must have been read once before its repetition means anything.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, test } from './fixtures';
import { press, visibleButton } from './steps';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

// Many steps, by two people.
test.slow();

const openCard = (page: Page) => page.getByRole('button', { name: '高等数学' }).first().click();

test('a student sees a new note once it is visible, finds it after it was moved, and no longer sees the deleted folder', async ({
  signedIn,
}) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  await Promise.all([enterCourse(student), enterCourse(teacher)]);

  // The plain name is taken by the first folder, so the second gets a number. The first one stays
  // to the end and shows that deleting the second removed nothing else.
  const folder = '新建文件夹(1)';
  for (const name of ['新建文件夹', folder]) {
    await press(teacher, '新增', '文件夹');
    await expect(visibleButton(teacher, name)).toBeInViewport();
  }
  await press(teacher, folder);
  await expect(teacher.getByText('内容为空')).toBeVisible();
  await press(teacher, '新增', '笔记');

  await press(teacher, '新建笔记 更多', '重命名');
  const name = teacher.getByPlaceholder('请输入名字');
  // The bar is refused and the field stays open, so the same field can be filled again.
  await name.fill('极限|导学');
  await press(teacher, '确定');
  await expect(teacher.getByText(/^资源名称中不能包含/)).toBeVisible();
  await name.fill('极限导学');
  await name.press('Enter');
  await press(teacher, '极限导学 更多', '设置活动标签');
  await teacher.getByPlaceholder('输入自定义活动标签').fill('课中');
  await press(teacher, '确定');
  await expect(teacher.getByText('课中')).toBeVisible();
  await teacher.goBack();

  // Students see folders, but their content only once it is made visible.
  const visible = student.getByText('可见');
  // Other entries may carry this label already, so only the increase counts: with 2 before, the
  // check waits for 3.
  const before = await visible.count();
  await press(teacher, `${folder} 更多`, '设置学生可见', '确认');
  await expect(visible).toHaveCount(before + 1);
  await press(student, folder);
  await expect(student.getByText('课中')).toBeVisible();
  await expect(visibleButton(student, '极限导学')).toBeVisible();

  // Opens the folder itself as the target, which must be refused.
  await press(teacher, `${folder} 更多`, '移动到', folder, '移动到此');
  await expect(teacher.getByText('您不能把文件夹移动到它的子文件夹中')).toBeVisible();
  await teacher.goBack();
  // The empty folder proves that the note has left it, so the deletion below cannot take the note
  // along.
  await press(teacher, folder, '极限导学 更多', '移动到', '第二章 导数与微分', '移动到此');
  await expect(teacher.getByText('内容为空')).toBeVisible();
  await teacher.goBack();
  await press(teacher, `${folder} 更多`, '删除', '是');
  await expect(visibleButton(teacher, folder)).toHaveCount(0);

  // One step leaves the folder, the next one the course, which is then entered afresh.
  await student.goBack();
  await student.goBack();
  await openCard(student);
  await press(student, '第二章 导数与微分');
  await expect(visibleButton(student, '极限导学')).toBeVisible();
  await student.goBack();
  await expect(visibleButton(student, '新建文件夹')).toBeVisible();
  await expect(visibleButton(student, folder)).toHaveCount(0);
});

test('students see an announcement when they open the course, and again after it has changed', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  const news = student.getByRole('dialog', { name: '【课程公告】' });
  const enter = () => openCard(student);

  await enterCourse(teacher);
  await press(teacher, '第2页', '通知公告', '课程公告', '添加公告');
  // Four characters and 497 full stops make 501, one too many. The field keeps the first 500, so
  // 496 full stops remain.
  await teacher.getByPlaceholder('请输入公告...').fill(`期中考试${'。'.repeat(497)}`);
  await expect(teacher.getByText('课程公告不能超过500个字符')).toBeVisible();
  await expect(teacher.getByPlaceholder('请输入公告...')).toHaveValue(`期中考试${'。'.repeat(496)}`);
  await press(teacher, '发布');

  await press(student, '我的课程');
  await enter();
  await expect(news).toContainText('期中考试');
  await press(student, '我知道了');
  await student.goBack();
  // The wait starts together with the click, so the response cannot be missed. Without it, the
  // check that no dialog shows could pass before the announcements have arrived.
  await Promise.all([student.waitForResponse(/im\/announcement/), enter()]);
  await expect(visibleButton(student, '教学进度.pdf')).toBeVisible();
  await expect(news).toHaveCount(0);
  await student.goBack();

  await teacher.getByRole('button', { name: /^期中考试/ }).click();
  await teacher.getByPlaceholder('请输入公告...').fill('期中考试改到周五');
  await press(teacher, '发布');
  await expect(teacher.getByText('公告发布后，学生会再次收到该公告')).toBeVisible();
  await press(teacher, '继续发布');
  await expect(teacher.getByRole('heading', { name: '课程公告（3）' })).toBeVisible();
  await enter();
  await expect(news).toContainText('期中考试改到周五');
  await press(student, '查看更多');

  await teacher.getByRole('button', { name: /^期中考试/ }).click();
  await press(teacher, '删除公告', '确定');
  await expect(teacher.getByRole('heading', { name: '课程公告（2）' })).toBeVisible();
});
