import type { Page } from '@playwright/test';
import { median, openCourses, shown } from './teacher';

const LIST = '我的课程';
const COURSE = '高等数学';
const IN_COURSE = '第三章 积分';
/** What leads to a screen, and something that only its content has. The school's own web pages take their own time. */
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
const RUNS = 5;

/** Milliseconds until the list of courses shows its rows, and until the other screens do, the slowest first. */
export async function measureOpenings(page: Page) {
  const times = new Map<string, number[]>();
  const open = async (name: string, content: string, role: 'button' | 'tab' = 'button') => {
    // Some stand on a second page of functions.
    const way = page.getByRole(role, { name, includeHidden: true }).first();
    await way.waitFor({ state: 'attached' });
    const start = performance.now();
    await way.dispatchEvent('click');
    await shown(page, content);
    times.set(name, [...(times.get(name) ?? []), performance.now() - start]);
  };
  const openEach = async (screens: { [name: string]: string }, before: string) => {
    for (const [name, content] of Object.entries(screens)) {
      await open(name, content);
      await page.goBack();
      await shown(page, before);
    }
  };
  await openCourses(page);
  await shown(page, COURSE);
  for (let run = 0; run < RUNS; run++) {
    // Each time anew: a list that was shown before comes from the store. The screens' file comes soon after the start.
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
