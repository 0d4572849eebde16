/*
 * Carries whole working days through the app: a course is created, filled, joined and taught,
 * first with two students and then by a teacher whose connection loses requests and answers. Each
 * step needs the result of the one before, such as the course number that the students type in. In
 * the second test, the counts of folders and announcements show that repeating a lost exchange has
 * not created anything twice.
 */
import type { Page } from '@playwright/test';
import { expect, simulateBadNetwork, test, webPage } from './fixtures';
import { closeMenu, visibleButton } from './steps';

const TEACHER = '13800000001';
const STUDENTS = ['13800000011', '13800000012'];
const COURSE = '微积分导学';

// Many steps, by several people.
test.slow();

/**
 * Clicks the names in the given order. Where several visible buttons match, the last one in the
 * document is taken.
 */
const press = async (page: Page, ...names: (string | RegExp)[]) => {
  for (const name of names) await visibleButton(page, name).last().click();
};

test('a teacher prepares a new course in the evening, holds its first class in the morning and sees who took part', async ({
  signedIn,
}) => {
  const [teacher, students] = await Promise.all([signedIn(TEACHER), Promise.all(STUDENTS.map(signedIn))]);
  await press(teacher, '我的课程', '添加课程', '创建课程');
  await teacher.getByPlaceholder('请输入课程名称').fill(COURSE);
  await press(teacher, /^加入方式/);
  await teacher.getByRole('radio', { name: '自由加入' }).click();
  await press(teacher, '确定');
  // The message contains the course number: "课程号：1234" would give "1234", the first group of the
  // match.
  const made = await teacher.getByText(/已经创建成功/).innerText();
  const [, number = ''] = /课程号：(\d+)/.exec(made) ?? [];
  await press(teacher, '确认');

  // Listening must begin before the press that opens the chooser, or the event would be missed.
  const chooser = teacher.waitForEvent('filechooser');
  await press(teacher, '新增', '本地资源');
  await (await chooser).setFiles({ name: '讲义.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await expect(visibleButton(teacher, '讲义.pdf')).toBeVisible();
  await press(teacher, '新增', '作业/测练', '作业/测练 更多', '问答编辑');
  await webPage(teacher).getByRole('button', { name: '主观题' }).click();
  await webPage(teacher).getByRole('textbox', { name: '题干' }).click();
  // Keys go to whatever has the focus, so the click on the question's text field has to come
  // first.
  await teacher.keyboard.type('什么是极限？');
  await webPage(teacher).getByRole('button', { name: '返回' }).click();

  await Promise.all(
    students.map(async (student) => {
      await press(student, '我的课程', '添加课程');
      await student.getByPlaceholder('请输入课程编号').fill(number);
      await press(student, new RegExp(`^${COURSE}`), '是', '确定');
      // The course's name also matches the search result. Once the form is gone, the next press
      // can only mean the joined course.
      await expect(student.getByPlaceholder('请输入课程编号')).toHaveCount(0);
      await press(student, new RegExp(`^${COURSE}`));
    }),
  );

  await press(teacher, '开始上课', '展开教学序列', '作业/测练');
  await Promise.all(students.map((student) => press(student, '进入课堂')));
  // Checked before publishing, so that the question can appear only because of it.
  for (const student of students) await expect(student.getByText('需要教师发布任务后才能查看')).toBeVisible();
  await closeMenu(teacher);
  await press(teacher, '立即发布', '发布');
  for (const student of students) await expect(webPage(student).getByText('什么是极限？')).toBeVisible();

  await press(teacher, '签到', /^开启/);
  await teacher.getByRole('checkbox', { name: '允许一键签到' }).click();
  // The students' next press needs this setting, so it must have taken effect first.
  await expect(teacher.getByText(/^已开启一键签到/)).toBeVisible();
  await Promise.all(students.map((student) => press(student, '签到', '一键签到')));
  await teacher.getByRole('tab', { name: '签到详情' }).click();
  await expect(teacher.getByText('签到 ( 2 / 2 )')).toBeVisible();
  await press(teacher, '结束签到', '确定', '返回', '菜单', '结束课堂', '确定');
  for (const student of students) await press(student, '确定');
  await press(teacher, '练习');
  await expect(teacher.getByText('完成数量: 0/2')).toBeVisible();
});

test('on a bad network a teacher prepares and holds a class: lost requests are recovered, and nothing is created twice', async ({
  signedIn,
}) => {
  const teacher = await signedIn(TEACHER);
  // The values tell which half of an exchange is lost. After a lost answer the server has already
  // acted, so simply repeating the request could create a second folder.
  await simulateBadNetwork(teacher, {
    queryCourseResources: 'request',
    'resource/addResource': 'answer',
    'resource/delResource': 'answer',
    'announcement/v2': 'request',
    openCourse: 'answer',
    'register/open': 'answer',
    closeCourse: 'answer',
  });
  await press(teacher, '我的课程', /^大学英语/, '新增', '文件夹');
  // One folder has two buttons, its row and its "更多" menu. A duplicate would raise the count.
  await expect(visibleButton(teacher, /^新建文件夹/)).toHaveCount(2);
  await press(teacher, '新建文件夹 更多', '删除', '是');
  await expect(visibleButton(teacher, /^新建文件夹/)).toHaveCount(0);

  await press(teacher, '第2页', '通知公告', '课程公告', '添加公告');
  await teacher.getByPlaceholder('请输入公告...').fill('明早八点上课');
  await press(teacher, '发布');
  // The first attempt was lost on its way. The button must be ready again before the second press.
  await expect(visibleButton(teacher, '发布')).toHaveAttribute('aria-busy', 'false');
  await press(teacher, '发布');
  await expect(teacher.getByRole('heading', { name: '课程公告（1）' })).toBeVisible();
  await press(teacher, '返回', '返回');

  await press(teacher, '开始上课', '进入课堂', '签到', /^开启/);
  // The check-in has started although the response was lost.
  await press(teacher, '签到', '结束签到', '确定');
  await expect(visibleButton(teacher, '补签')).toHaveCount(1);
  await press(teacher, '返回', '菜单', '结束课堂', '确定');
  await expect(visibleButton(teacher, '开始上课')).toBeVisible();
});
