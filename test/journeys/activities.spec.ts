/*
 * Plays one lesson through three pages, a teacher's and two students', to check that what one
 * person does reaches the others. The steps build on each other: a rush to answer with its rating,
 * then a student leaving, a random pick, and a pick by name. The expectations in between also hold
 * back the next action until the pages have caught up.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';
import { clickLate, enterCourse, press, visibleButton } from './steps';

const heading = (page: Page, name: string) => page.getByRole('heading', { name });
const rated = (stars: number) => new RegExp(`当前评星 ${stars} 星`);

async function enterClass(page: Page) {
  await enterCourse(page);
  await press(page, '进入课堂');
  await expect(heading(page, '课堂测验')).toBeVisible();
}

test('students compete to answer, are picked and rated; one who was away sees the current state of the class', async ({
  signedIn,
}) => {
  test.slow();
  // Promise.all keeps the order of the numbers, so each name gets the right person.
  const [teacher, ming, hong] = await Promise.all(['13800000001', '13800000011', '13800000012'].map(signedIn));
  if (!teacher || !ming || !hong) throw new Error('Three people take part');
  const students = [ming, hong];
  await Promise.all([teacher, ...students].map(enterClass));

  // The teacher leaves a running rush and opens it again. One student was on another screen when it began.
  await press(hong, /举手$/);
  await expect(heading(hong, '举手')).toBeVisible();
  await press(teacher, /抢一抢$/);
  await press(teacher, /10秒$/);
  await teacher.getByText('5分钟').click();
  await press(teacher, '增加');
  await teacher.getByPlaceholder('请输入抢答主题').fill('有极值吗？');
  await press(teacher, '开始抢答');
  await press(ming, '参与抢答');
  // One of the two students has joined.
  await expect(ming.getByText('1/2')).toBeVisible();
  await hong.goBack();
  for (const page of [teacher, hong]) await expect(page.getByText('1/2')).toBeVisible();
  await teacher.goBack();
  await press(teacher, /抢一抢$/);
  await press(teacher, /正在进行的抢答/);
  await expect(teacher.getByText('1/2')).toBeVisible();
  // Not awaited yet: the other student joins while this click is pending, and it is awaited after
  // that.
  const late = clickLate(visibleButton(teacher, '结束抢答'));
  await press(hong, '参与抢答');
  await late;
  for (const page of students) await expect(page.getByText('恭喜你，抢答成功')).toBeVisible();

  // A rush that has ended can still be rated.
  await teacher.goBack();
  await press(teacher, /抢一抢$/);
  await press(teacher, /正在进行的抢答/);
  await press(teacher, /陈小明/);
  // The second tap corrects the first.
  for (const name of ['5星', '4星']) await teacher.getByRole('radio', { name }).last().tap();
  await expect(teacher.getByText('*当前评星4星')).toBeVisible();
  for (const page of students) {
    await expect(page.getByText(rated(4))).toBeVisible();
    await press(page, '返回');
    await expect(page.getByText('4星')).toBeVisible();
  }
  // A double tap closes one screen, not two.
  await visibleButton(teacher, '返回').dblclick();
  await press(teacher, '返回');
  // Waits until the rush has gone from the students' screens, which shows that closing it on the
  // teacher's side reached them.
  for (const page of students) await expect(page.getByText('有极值吗？')).toHaveCount(0);
  await teacher.goBack();

  // One student leaves while the class goes on.
  await press(hong, '菜单', /退出$/);
  await press(hong, /^是$/);
  await expect(hong.getByRole('button', { name: '进入课堂' })).toBeVisible();
  await press(teacher, /下一活动$/);
  await expect(ming.getByText('教师已打开其他课件，是否进入查看')).toBeVisible();
  await press(ming, '确定');
  await expect(heading(ming, '为什么需要极限？')).toBeVisible();
  await press(teacher, /选人$/);
  await press(teacher, /随机选人$/);
  // With one student gone, the draw is limited to students who are online, so the random pick has
  // to be the one still in class.
  await teacher.getByRole('checkbox', { name: '仅选在线学生' }).click();
  await press(teacher, '开始随机选人');
  await expect(ming.getByRole('button', { name: '陈小明' })).toBeVisible();
  // Coming back, the student gets to the current activity without having seen the prompt to follow
  // it.
  await press(hong, '进入课堂');
  await expect(heading(hong, '为什么需要极限？')).toBeVisible();

  await teacher.getByRole('radio', { name: '5星' }).click();
  await expect(ming.getByText(rated(5))).toBeVisible();
  await press(teacher, '返回');
  // The teacher's return also takes the rating off the student's screen.
  await expect(ming.getByText('表现评星')).toHaveCount(0);
  await teacher.goBack();
  await press(teacher, /指定选人$/);
  await press(teacher, '开始指定选人');
  await press(teacher, /林小红/);
  // No stars show before the student has answered.
  await expect(teacher.getByText('*当前评星0星')).toBeVisible();
  for (const page of students) {
    await expect(page.getByRole('button', { name: '林小红' })).toBeVisible();
    await expect(page.getByText('一班', { exact: true })).toBeVisible();
    await expect(page.getByText(/当前评星/)).toHaveCount(0);
  }
  // The back key closes step by step, and closes the card for everybody.
  await teacher.goBack();
  for (const page of students) await expect(page.getByRole('dialog', { name: '选人' })).toHaveCount(0);
  await expect(teacher.getByText('*当前评星0星')).toHaveCount(0);
  await teacher.goBack();
  await expect(visibleButton(teacher, '开始指定选人')).toBeVisible();
  // Each step back uncovers the screen that opened the previous one: first the pick by name, then
  // the choice of how to pick.
  for (const title of ['指定选人', '选人']) {
    await expect(heading(teacher, title)).toBeVisible();
    await teacher.goBack();
  }
  await expect(visibleButton(teacher, /下一活动$/)).toBeVisible();
});
