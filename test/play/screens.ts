import type { Page } from '@playwright/test';

/** A screen: its address, and the buttons that lead there from the home tab. */
type Way = {
  at: string;
  by: (string | RegExp)[];
  /** a paged list, of which an old screen may have loaded more pages than a new one */
  inPages?: boolean;
};

const COURSE = ['我的课程', /^高等数学/];
const MANAGEMENT = [...COURSE, /^课程(管理|概况)$/];
const PEOPLE = [...MANAGEMENT, /^(成员管理|班级成员)$/];
const MEMBERS = [...PEOPLE, /^全部成员/];
const GROUPS = [...COURSE, '分组', '学习小组的小组'];

/** The screens whose content changes by the actions of others. */
export const screens: { [name: string]: Way } = {
  home: { at: '/', by: [] },
  courses: { at: '/course', by: ['我的课程'] },
  reminders: { at: '/courseTaskRemind', by: ['任务提醒'] },
  messages: { at: '/', by: ['消息'] },
  'things to do': { at: '/msgContent', by: ['消息', /^待办事项/], inPages: true },
  'messages of tasks': { at: '/msgContent', by: ['消息', /^任务通知/], inPages: true },
  'messages of courses': { at: '/msgContent', by: ['消息', /^课程公告/], inPages: true },
  'the course': { at: '/courseDetail', by: COURSE },
  'a folder': { at: '/courseFolder', by: [...COURSE, '第一章 函数与极限'] },
  tasks: { at: '/courseTask', by: [...COURSE, '作业任务'] },
  'who has done a task': { at: '/courseTaskArchive', by: [...COURSE, '自主观看'] },
  announcements: { at: '/courseNotice', by: [...COURSE, '通知公告', '课程公告'], inPages: true },
  news: { at: '/courseActive', by: [...COURSE, '通知公告', '课程动态'], inPages: true },
  settings: { at: '/courseSetting', by: [...MANAGEMENT, '课程设置'] },
  classes: { at: '/courseClass', by: PEOPLE },
  'one class': { at: '/courseMember', by: [...PEOPLE, /^一班/] },
  members: { at: '/courseMember', by: MEMBERS },
  'one member': { at: '/courseMemberDetail', by: [...MEMBERS, /^林小红/] },
  applications: { at: '/courseMemberAdd', by: [...MEMBERS, '添加新成员'], inPages: true },
  schemas: { at: '/courseGroup', by: GROUPS },
  'who is in which group': { at: '/courseGroupMember', by: [...COURSE, '分组', '分组名单'] },
  'a group': { at: '/courseGroupDetail', by: [...GROUPS, '第01组'] },
  'tasks of a group': { at: '/courseGroupDetail', by: [...GROUPS, '第01组', '任务'] },
  'people of a group': { at: '/courseGroupDetail', by: [...GROUPS, '第02组', '成员'] },
  'the live class': { at: '/course(Student|Teacher)Class', by: [...COURSE, /进入课堂$/] },
};

const succeeds = (work: Promise<unknown>) =>
  work.then(
    () => true,
    () => false,
  );

/** Closes dialogs with announcements and notices. */
export async function closeNotices(page: Page) {
  const known = page.getByRole('dialog').getByRole('button', { name: /^(我知道了|确定)$/ });
  if (await known.count()) await succeeds(known.last().click({ timeout: 2000 }));
}

export const isAt = (page: Page, { at }: Way) => new RegExp(`^${at}$`).test(new URL(page.url()).pathname);

/** Goes from the home tab to a screen. Returns the name of the button that did not appear in time, if any. */
export async function go(page: Page, { by }: Way, timeoutMs: number) {
  for (const name of by) {
    // Some buttons of a course are on a hidden second page.
    const button = page
      .getByRole('button', { name, exact: true, includeHidden: true })
      .or(page.getByRole('tab', { name, exact: true }))
      .last();
    const isThere = (timeout: number) => succeeds(button.waitFor({ state: 'attached', timeout }));
    let found = await isThere(timeoutMs);
    // Users who both study and teach have two course lists.
    for (const list of ['我教的课', '我学的课']) {
      const other = page.getByRole('tab', { name: list });
      if (found || !(await other.count())) continue;
      await succeeds(other.click({ timeout: 1000 }));
      found = await isThere(timeoutMs / 2);
    }
    if (!found) return String(name);
    await closeNotices(page);
    // It may have disappeared meanwhile.
    if (!(await succeeds(button.dispatchEvent('click', undefined, { timeout: 2000 })))) return String(name);
  }
  return undefined;
}

export async function goHome(page: Page) {
  const home = page.getByRole('tab', { name: '首页' });
  for (let steps = 0; steps < 20; steps++) {
    await closeNotices(page);
    // Never goes back from the tabs: that would leave the app.
    if (!isAt(page, { at: '/', by: [] })) await page.evaluate(() => history.back());
    else if (await succeeds(home.click({ timeout: 1000 }))) return;
    await page.waitForTimeout(300);
  }
  // Fails if the page is offline just now.
  await succeeds(page.goto('/'));
}

/** The accessible text of a screen, including the state of its controls, but without icons and visit counts. */
export async function textOf(page: Page) {
  const text = await page.locator('body').ariaSnapshot();
  const lines = text.replace(/[\u{f0000}-\u{ffffd}]|访问量[:：]\d+次/gu, '').split('\n');
  return lines.map((line) => line.trim());
}
