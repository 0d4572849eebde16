/*
 * Checks what a student's open page does when the teacher acts: announcements, files, tasks,
 * roles, played material and posts have to appear without a reload. `enterCourse` opens the course
 * in the browser and hands back a function that posts to the same service with the same
 * authorization, so a test can act as the teacher without going through the screens. A test brings
 * the student's page to a known state, makes the change, then looks for its effect. Where nothing
 * is to appear, it waits for the page's own reaction first, since an absence holds at once.
 */
import type { Page } from '@playwright/test';
import { expect, test, webPage } from './fixtures';
import { closeMenu, expectToast } from './steps';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

/** Opens the mathematics course, and returns a function that sends requests as the same user. */
async function enterCourse(page: Page) {
  await page.getByRole('button', { name: '我的课程' }).click();
  // Waited for from before the click, as the request may follow right after it.
  const loading = page.waitForRequest(/queryCourseResources/);
  await page.getByText('高等数学').first().click();
  const request = await loading;
  // Everything before 'resource/query' is the base: `X/resource/queryCourseResources` gives `X/`,
  // so the paths passed in below have no leading slash.
  const [service] = request.url().split('resource/query');
  const headers = { authorization: (await request.headerValue('authorization')) ?? '' };
  // `fields` comes last, so it may replace the default `group_id`. An answer without `success:
  // true` fails the test here rather than at a later check.
  return async (path: string, fields: object) => {
    const answer = await page.request.post(`${service}${path}`, { headers, data: { group_id: 'math', ...fields } });
    expect(await answer.json()).toMatchObject({ success: true });
  };
}

test('a new announcement shows at once in the open message list of a student', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  await student.getByRole('tab', { name: '消息' }).click();
  await student.getByRole('button', { name: '课程公告' }).click();
  await expect(student.getByRole('button', { name: /^高等数学/ }).first()).toBeVisible();

  await enterCourse(teacher);
  await teacher.getByText('通知公告').click();
  for (const name of ['课程公告', '添加公告']) await teacher.getByRole('button', { name }).click();
  await teacher.getByPlaceholder('请输入公告...').fill('周五的课改到三号楼');
  await teacher.getByRole('button', { name: '发布' }).click();
  await expect(student.getByRole('button', { name: '高等数学 周五的课改到三号楼' })).toBeVisible();
});

test('a student in a course sees all changes by its teacher at once, up to their own removal', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  const [, send] = await Promise.all([enterCourse(student), enterCourse(teacher)]);
  await student.getByRole('button', { name: '我知道了' }).click();
  const file = student.getByText('实验数据.dat');
  const forTeachers = student.getByText('课堂测验');
  const tasks = student.getByText('自主观看');
  // The state before: one task and no file. The checks below mean something only against it.
  await expect(tasks).toHaveCount(1);
  await expect(file).toHaveCount(0);

  await teacher.getByRole('button', { name: '实验数据.dat 更多' }).click();
  await teacher.getByRole('button', { name: '设置学生可见' }).click();
  await expect(file).toBeVisible();

  // A time that many days from now: 7 gives 7 × 86,400,000 = 604,800,000 ms later.
  const day = (days: number) => new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString();
  await send('task/publish/watch', {
    task_type: 1,
    activity_node_ids: ['math-data'],
    start_time: day(0),
    end_time: day(7),
    assign_to_type: 3,
    assign_to_ids: 'math',
    finish_type: 1,
    course_type: 1,
    notice: 1,
    is_course_task: '0',
    is_allow_after_submitted: false,
  });
  await expect(tasks).toHaveCount(2);

  await expect(forTeachers).toHaveCount(0);
  // Member 1004 has to be the signed-in student, as the effects are looked for on their page. The
  // removal comes last because it closes the course for them.
  await send('group/updateRole', { member_id: '1004', role: '2' });
  await expect(forTeachers).toBeVisible();
  await expectToast(student, '您已被移出当前课程', () => send('group/delMember', { member_id: '1004' }));
  await expect(student.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('students in class read what the teacher goes on writing in the note that is playing', async ({ signedIn }) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  const [, send] = await Promise.all([enterCourse(student), enterCourse(teacher)]);
  for (const name of ['我知道了', '进入课堂']) await student.getByRole('button', { name }).click();
  await closeMenu(student);
  await send('course/playCourseware', {
    course_id: 'class-1',
    node_id: 'math-note',
    resource_id: 'quote-math-note',
    courseware_name: '极限的定义',
    courseware_type: 2,
  });
  await student.getByRole('button', { name: '确定' }).click();
  const note = webPage(student).getByRole('document', { name: '笔记' });
  await expect(note).toContainText('极限的定义');
  // `toHaveText` compares the whole text, so a page that appended the second content to the first,
  // giving '第一句。第一句。第二句。', would fail.
  for (const content of ['第一句。', '第一句。第二句。']) {
    await send('resource/updateResource', { node_id: 'math-note', content });
    await expect(note).toHaveText(content);
  }
});

test('a student who has declined to follow is not interrupted by what is played and published', async ({
  school,
  signedIn,
}) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  const [, send] = await Promise.all([enterCourse(student), enterCourse(teacher)]);
  // Builds both ids from one: 'quiz' gives 'math-quiz' and 'quote-math-quiz'.
  const play = (id: string, courseware_name: string, courseware_type: number) =>
    send('course/playCourseware', {
      course_id: 'class-1',
      node_id: `math-${id}`,
      resource_id: `quote-math-${id}`,
      courseware_name,
      courseware_type,
    });
  const day = (days: number) => new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString();
  const publish = (days: number) =>
    send('task/publish/survey', {
      task_type: 4,
      activity_node_id: 'math-quiz',
      start_time: day(0),
      end_time: day(days),
      assign_to_type: 3,
      assign_to_ids: 'math',
      finish_type: 1,
      course_type: 2,
      notice: 2,
      is_course_task: '0',
      push_paper: {},
      is_allow_after_submitted: false,
    });
  const asked = student.getByText('教师已打开其他课件，是否进入查看');
  // The click waits for its button, so an answer also proves that the question was asked.
  const answer = (word: string) => student.getByRole('button', { name: word }).click();

  await student.getByRole('button', { name: '我知道了' }).click();
  await answer('进入课堂');
  await expect(student.getByRole('heading', { name: '课堂测验' })).toBeVisible();
  await closeMenu(student);
  await play('debate', '无穷大是数吗？', 8);
  await answer('确定');
  const post = webPage(student).getByLabel('发表', { exact: true });
  // A draft that has to outlast what follows; it is checked after the reconnection and posted at
  // the end.
  await post.fill('无穷大是一种趋势');
  await play('quiz', '课堂测验', 7);
  await answer('取消');
  await expect(asked).toHaveCount(0);

  // Shows that the student's page has heard of the change; without it, the count of 0 would pass
  // before the news arrived.
  const classReloaded = () => student.waitForResponse(/getOpenCourse/);
  // Functions, so that the changes run one after the other. In `Promise.all` the wait is set up
  // before the change, so its response can't slip by.
  for (const change of [
    () => publish(1),
    () => publish(2),
    () => send('resource/task/end', { node_id: 'math-homework', task_id: 'task-math-homework' }),
    () => publish(3),
  ])
    await Promise.all([classReloaded(), change()]);
  await expect(asked).toHaveCount(0);

  // Switching the sync asks everybody again.
  for (const is_sync_resource of [true, false]) {
    await send('course/switch_course_sync', { course_id: 'class-1', is_sync_resource });
    // Declines twice, once after turning the sync on and once after turning it off.
    await answer('取消');
  }
  await Promise.all([classReloaded(), publish(4)]);
  await expect(asked).toHaveCount(0);

  // What was played while the student was offline triggers the question, too.
  await student.context().setOffline(true);
  // `setOffline` doesn't close open WebSockets.
  await school.im(STUDENT, 'drop');
  await play('film', '导数的几何意义.mp4', 9);
  await play('quiz', '课堂测验', 7);
  await play('discussion', '为什么需要极限？', 8);
  // Nothing is played after this line, so the question must come from catching up.
  await student.context().setOffline(false);
  await expect(asked).toBeVisible();
  await answer('取消');
  await expect(post).toHaveValue('无穷大是一种趋势');
  for (const name of ['测练与讨论', '无穷大是数吗？']) await teacher.getByRole('button', { name, exact: true }).click();
  // The teacher's page has to be loaded before the student posts; then the new post must reach it
  // while open.
  await expect(webPage(teacher).getByText('它不是数，而是一种趋势。')).toBeVisible();
  await webPage(student).getByRole('button', { name: '发表' }).click();
  for (const page of [student, teacher]) await expect(webPage(page).getByText('无穷大是一种趋势')).toBeVisible();
});

test('a student writes a reply while their last post is still being shown, and while they write the next one', async ({
  signedIn,
}) => {
  const student = await signedIn(STUDENT);
  await enterCourse(student);
  for (const name of ['我知道了', '作业任务', '无穷大是数吗？']) await student.getByRole('button', { name }).click();
  const discussion = webPage(student);
  await discussion.getByLabel('发表', { exact: true }).fill('它是一种趋势');
  let arrive = () => {};
  const late = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  // Holds back what the student's page requests under `pages/` until `arrive` is called, which
  // leaves time to start a reply.
  await student.route('**/pages/**', (request) => late.then(() => request.continue()));
  await discussion.getByRole('button', { name: '发表' }).click();
  await expect(discussion.getByText('已提交')).toBeVisible();
  await discussion.getByText('回复').first().click();
  const reply = discussion.getByRole('textbox', { name: '回复' });
  await reply.fill('同意');
  arrive();
  await expect(discussion.getByRole('listitem').filter({ hasText: '它是一种趋势' })).toHaveCount(1);
  // Showing the new post must not replace the field being written in, or the focus would be lost.
  await expect(reply).toBeFocused();

  await discussion.getByLabel('发表', { exact: true }).fill('趋势没有尽头');
  await discussion.getByRole('button', { name: '回复' }).click();
  // An item around the reply contains its text too; `last` takes the later, inner one.
  await expect(discussion.getByRole('listitem').filter({ hasText: '同意' }).last()).toBeVisible();
  // The draft was begun before the reply was sent, so this also proves that it was kept.
  await discussion.getByRole('button', { name: '发表' }).click();
  await expect(discussion.getByRole('listitem').filter({ hasText: '趋势没有尽头' })).toHaveCount(1);
});

test('a muted student reads on, and finds what they had begun to write once they may post again', async ({
  signedIn,
}) => {
  const [student, teacher] = await Promise.all([signedIn(STUDENT), signedIn(TEACHER)]);
  const [, send] = await Promise.all([enterCourse(student), enterCourse(teacher)]);
  // 1 mutes the student and -1 lets them post again.
  const mute = (ban: 1 | -1) => send('group/updateMember', { member_id: '1004', ban });
  await student.getByRole('button', { name: '我知道了' }).click();
  for (const page of [student, teacher])
    for (const name of ['作业任务', '无穷大是数吗？']) await page.getByRole('button', { name, exact: true }).click();
  const post = (page: Page) => webPage(page).getByLabel('发表', { exact: true });
  await post(student).fill('我还没说完');
  await mute(1);
  // Leaving and reopening makes the discussion load while the student is muted; the draft has to
  // survive this as well.
  await student.goBack();
  await student.getByRole('button', { name: '无穷大是数吗？' }).click();
  await expect(webPage(student).getByText('您已被禁言')).toBeVisible();
  await post(teacher).fill('请看黑板');
  await webPage(teacher).getByRole('button', { name: '发表' }).click();
  await expect(webPage(student).getByText('请看黑板')).toBeVisible();
  await mute(-1);
  await expect(post(student)).toHaveValue('我还没说完');
});
