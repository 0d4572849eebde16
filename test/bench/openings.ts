import type { Page } from '@playwright/test';
import { median, openCourses, waitForText } from './teacher';

const LIST = '我的课程';
const COURSE = '高等数学';
const IN_COURSE = '第三章 积分';
/** The button of each screen, and a text that only its content has. Web pages of the school are left out. */
const ofHome = { [LIST]: COURSE, 我的文档: '教研笔记', 任务提醒: '批阅提醒', 发现: '急救与健康' };
const tabs = { 消息: '待办事项', 我的: '退出Orvia' };
const ofCourse = {
  作业任务: '第一次作业',
  课程工具: '教学反思',
  分组: '随机讨论',
  学生学情: '课堂表现',
  课程画像: '课程看板',
  课程管理: '成员管理',
  通知公告: '课程动态',
  '第一章 函数与极限': '极限的定义',
};
const ROUNDS = 5;

/** Milliseconds until the course list shows its rows, and until the other screens show theirs, the slowest first. */
export async function measureOpenings(page: Page) {
  const times = new Map<string, number[]>();
  const open = async (name: string, content: string, role: 'button' | 'tab' = 'button') => {
    // Some buttons are on a hidden second page.
    const button = page.getByRole(role, { name, includeHidden: true }).first();
    await button.waitFor({ state: 'attached' });
    const start = performance.now();
    await button.dispatchEvent('click');
    await waitForText(page, content);
    times.set(name, [...(times.get(name) ?? []), performance.now() - start]);
  };
  const openEach = async (screens: { [name: string]: string }, before: string) => {
    for (const [name, content] of Object.entries(screens)) {
      await open(name, content);
      await page.goBack();
      await waitForText(page, before);
    }
  };
  await openCourses(page);
  await waitForText(page, COURSE);
  for (let round = 0; round < ROUNDS; round++) {
    // Reloads each time, since lists that were shown before come from the store; then waits for the bundle of the
    // screens.
    await Promise.all([page.waitForResponse('**/pages-*.js'), page.goto('/')]);
    await openEach(ofHome, LIST);
    for (const [name, content] of Object.entries(tabs)) await open(name, content, 'tab');
    await page.getByRole('tab', { name: '首页' }).click();
    await page.getByText(LIST).first().click();
    await open(COURSE, IN_COURSE);
    await openEach(ofCourse, IN_COURSE);
  }
  const others = [...times].map(([name, each]) => ({ name, time: median(each) })).filter(({ name }) => name !== LIST);
  return { list: median(times.get(LIST) ?? []), others: others.sort((a, b) => b.time - a.time) };
}
