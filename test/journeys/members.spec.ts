/*
 * Drives a course's member and settings screens in browser pages signed in as a teacher and as a
 * student. The first two tests keep both pages open side by side, so that what the teacher does
 * must show on the student's page too. The third changes settings, leaves them in two ways and
 * compares what comes back; the fourth measures how far a row moves on the screen. Steps build on
 * each other: a name is found only on the screen that the earlier ones opened.
 */
import type { Locator, Page } from '@playwright/test';
import { enterCourse, expect, test, webPage } from './fixtures';
import { expectToast, press, visibleButton } from './steps';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

// Many steps, by two people.
test.slow();

const choose = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).click();
/**
 * The way from an open course to the list of its members, to be followed by what to press there.
 */
const members = ['第2页', '课程管理', '成员管理', '全部成员'];

test('a teacher moves students to a new class; they find each other there', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  await Promise.all([enterCourse(student), enterCourse(teacher)]);
  await press(teacher, ...members, '选择', '全选', '移动到', '新建班级');
  const name = teacher.getByPlaceholder('请输入班级名称');
  await name.fill('一班');
  await press(teacher, '完成');
  // The duplicate name is refused and the form stays open, so the same field takes a second name.
  await expect(teacher.getByText('课程内班级名称有重复，请重新编辑班级名称')).toBeVisible();
  await name.fill('三班');
  await press(teacher, '完成');
  await teacher.getByRole('checkbox', { name: '三班', exact: true }).click();
  await expectToast(teacher, '设置成员成功', () => press(teacher, '移动到此'));
  await expect(teacher.getByText('班级：三班')).toHaveCount(2);
  await press(teacher, '取消', '返回', /^三班/);
  await expect(teacher.getByText('( 1 / 2 )')).toBeVisible();

  await press(student, '第2页', '课程概况', '班级成员', /^三班/);
  await expect(student.getByText('( 1 / 2 )')).toBeVisible();
  await expect(student.getByText('林小红')).toBeVisible();
});

test('a student who is made a teacher sees it at once, and takes the course over', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  await Promise.all([enterCourse(student), enterCourse(teacher)]);
  await press(student, '第2页');
  // Proves that the page still shows a student's menu; otherwise '课程管理' below would not show a
  // change.
  await expect(visibleButton(student, '课程概况')).toBeVisible();

  await press(teacher, ...members, /^陈小明/, /^身份设置/);
  await choose(teacher, '教师');
  await expectToast(teacher, '设置成功', () => press(teacher, '确认'));
  await press(student, '课程管理', '成员管理', '全部成员');
  await expect(student.getByText('陈小明教师', { exact: true })).toBeVisible();

  // Swaps the two roles: the former student now owns the course and can remove the teacher, whose
  // page falls back to the home tabs.
  await expectToast(teacher, '课程转让成功', () => press(teacher, '课程转让', '确定'));
  await expect(teacher.getByText('王老师教师', { exact: true })).toBeVisible();
  await expect(student.getByText('陈小明课程创建者', { exact: true })).toBeVisible();
  await press(student, /^王老师/, '移出课程', '确定');
  await expect(teacher.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('what a teacher sets is there when the settings open again, on the card, and for students', async ({
  signedIn,
}) => {
  const teacher = await signedIn(TEACHER);
  await enterCourse(teacher);
  await press(teacher, '第2页', '课程管理', '课程设置');
  const name = teacher.getByPlaceholder('请输入课程名称');
  await name.fill(' ');
  // The name is checked on leaving the field; a blank one is refused and the old name returns.
  await name.blur();
  await expect(teacher.getByText('课程名称不能为空')).toBeVisible();
  await expect(name).toHaveValue('高等数学');
  await name.fill('高等数学（上）');
  // Each straight after the other.
  await press(teacher, /^加入方式/);
  await choose(teacher, '自由加入');
  // Clicks toggle, so the switch and both boxes have to start off for `shows` to find them on.
  await teacher.getByRole('switch', { name: '锁定状态' }).click();
  await teacher.getByRole('checkbox', { name: '成员', exact: true }).click();
  await teacher.getByRole('checkbox', { name: '分组', exact: true }).click();

  await press(teacher, '封面标题');
  await teacher.getByPlaceholder(/课程封面/).fill('周一3、4节课');
  await press(teacher, '返回', '课程简介');
  await webPage(teacher).getByRole('textbox', { name: '课程简介' }).click();
  await teacher.keyboard.type('极限、导数与积分。');
  await press(teacher, '返回', '返回', '课程设置');

  // Runs once after reopening the settings within the app, and again after a fresh load, which
  // drops what was only in memory.
  const shows = async () => {
    await expect(name).toHaveValue('高等数学（上）');
    await expect(visibleButton(teacher, '加入方式 自由加入')).toBeVisible();
    await expect(teacher.getByRole('switch', { name: '锁定状态' })).toBeChecked();
    for (const area of ['课程内容', '成员', '分组'])
      await expect(teacher.getByRole('checkbox', { name: area, exact: true })).toBeChecked();
  };
  await shows();
  await teacher.goto('/');
  await press(teacher, /我的课程/);
  await expect(teacher.getByText('周一3、4节课')).toBeVisible();
  await press(teacher, /^高等数学（上）/, '第2页', '课程管理', '课程设置');
  await shows();

  const student = await signedIn(STUDENT);
  await enterCourse(student);
  await press(student, '第2页', '课程概况', '课程设置', '课程简介');
  await expect(webPage(student).getByRole('document', { name: '课程简介' })).toHaveText('极限、导数与积分。');
});

test('a long list stays where it is when rows above change', async ({ signedIn }) => {
  const teacher = await signedIn(TEACHER);
  await press(teacher, /我的课程/, /^公共选修/, ...members);
  const [row, next] = ['crowd-178', 'crowd-179'].map((name) => visibleButton(teacher, name)) as [Locator, Locator];
  // The wheel acts on what is under the pointer, so the pointer goes over the list first.
  await teacher.mouse.move(200, 400);
  await expect(async () => {
    await teacher.mouse.wheel(0, 500);
    // The short limit lets a miss fail quickly, so that the next 500 pixels follow.
    await expect(next).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [100] });
  const topOf = async (shown: Locator) => (await shown.boundingBox())?.y ?? 0;
  const top = await topOf(next);

  // Teachers can't be selected, and leave the head of the list.
  await press(teacher, '选择');
  const choice = teacher.getByRole('checkbox', { name: 'crowd-179' });
  // With `top` at 400, a position of 404 passes and 405 fails, although rows above have gone.
  await expect.poll(async () => Math.abs((await topOf(choice)) - top)).toBeLessThan(5);
  await press(teacher, '取消');

  await row.click();
  await teacher.getByPlaceholder('请输入姓名').fill('a');
  await press(teacher, '返回');
  // No button has the old name any more, so the list shows the change before `next` is measured.
  await expect(row).toBeHidden();
  await expect.poll(async () => Math.abs((await topOf(next)) - top)).toBeLessThan(50);
});
