/*
 * Walks through the app as people with other rights than a student: a supervisor, a reviewer, a
 * visitor and an assistant. Pages come from the fixtures, `newcomer` for one that signs in here
 * and `signedIn` for one that is ready. Clicks go mostly through `press`, whose names are a path:
 * a name is looked up only after the click before it, so their order matters. What a role may not
 * do is checked as a count of zero.
 */
import { enterCourse, expect, signIn, test, webPage } from './fixtures';
import { expectToast, press, visibleButton } from './steps';

const TEACHER = '13800000001';
const SUPERVISOR = '13800000021';
const REVIEWER = '13800000031';
const ASSISTANT = '13800000002';

// Many steps, by two people.
test.slow();

test('a supervisor opens a course, writes feedback and sees it in the list; the teacher reads it', async ({
  newcomer,
  signedIn,
}) => {
  const supervisor = await newcomer();
  await signIn(supervisor, SUPERVISOR);
  await press(supervisor, /督导空间/);
  await supervisor.getByRole('tab', { name: '已督导（2）' }).click();
  await press(supervisor, '高等数学 课程建设情况', '去督导课程', '第一章 函数与极限');
  await expect(visibleButton(supervisor, '例题')).toBeVisible();
  // A count of zero also holds on a screen that is still empty, so the line before first waits for
  // a resource.
  await expect(visibleButton(supervisor, '新增')).toHaveCount(0);
  await supervisor.goBack();

  await press(supervisor, '第2页', '第1页', '督导意见', '添加督导意见');
  const criteria = ['教学目标明确，符合课程标准', '重点突出，难点讲解透彻', '善于启发，师生互动充分'];
  // A click on the criterion opens its options. The radio locator is strict, so it fails if the
  // options of two criteria can be reached at once.
  for (const name of [...criteria, '板书与课件清晰，运用得当', '总体印象']) {
    await press(supervisor, name);
    await supervisor.getByRole('radio', { name: '优秀' }).click();
  }
  await supervisor.getByPlaceholder('请填写您的反馈意见').fill('例题由浅入深');
  await press(supervisor, '提交反馈');
  await expect(visibleButton(supervisor, /^周督导 老师/)).toHaveCount(2);
  // The list has to put the newest feedback first: the entry opened here must contain the words
  // just written.
  await visibleButton(supervisor, /^周督导 老师/)
    .first()
    .click();
  await expect(supervisor.getByPlaceholder('请填写您的反馈意见')).toHaveValue('例题由浅入深');

  const teacher = await signedIn(TEACHER);
  await enterCourse(teacher);
  await press(teacher, '第2页', '课程管理', '督导反馈');
  await visibleButton(teacher, /^周督导 老师/)
    .first()
    .click();
  await expect(teacher.getByPlaceholder('请填写您的反馈意见')).toHaveValue('例题由浅入深');
  await expect(visibleButton(teacher, '提交反馈')).toHaveCount(0);
});

test('a reviewer opens a course, scores it and sees it in the list of reviewed ones', async ({ newcomer }) => {
  const page = await newcomer();
  await signIn(page, REVIEWER);
  await press(page, /评审空间/, '高等数学 评审课程', '评审意见', '校级金课-第二批', '去评审');
  // The 99 can't count in full: the list shows 18 at the end, which leaves 10 beside the 8 of the
  // next line.
  await page.getByRole('textbox', { name: /教学目标明确$/ }).fill('99');
  await page.getByRole('textbox', { name: /师生互动充分$/ }).fill('8');
  await expectToast(page, '提交成功', () => press(page, '确认', '继续提交'));
  // The texts stand in the reverse order of the way here, innermost screen first, because goBack
  // uncovers the next one after each check.
  for (const shown of ['申报等级：', '本课程参与的评审（2）', '第一章 函数与极限']) {
    await expect(page.getByText(shown).filter({ visible: true }).first()).toBeVisible();
    await page.goBack();
  }
  await page.getByRole('tab', { name: '已评审(2)' }).click();
  await expect(page.getByText('评分：18')).toBeVisible();
});

test('a visitor opens a public course, adds it to the favourites and applies to join', async ({ signedIn }) => {
  const page = await signedIn(ASSISTANT);
  await press(page, '发现', /Python程序设计/);
  await page.getByRole('tab', { name: '课程内容' }).click();
  await press(page, '你想用程序做什么？');
  await expect(webPage(page).getByText('发起人：刘文涛')).toBeVisible();
  await page.goBack();
  await press(page, '第一讲 变量与类型');
  await expect(visibleButton(page, '第一个程序.mp4')).toBeVisible();
  // The name has to match exactly, so 收藏 doesn't hit the button 取消收藏.
  await expectToast(page, '收藏成功!', () => press(page, '返回', '收藏'));
  for (const name of ['新增', '进入课堂', '第一讲 变量与类型 更多'])
    await expect(visibleButton(page, name)).toHaveCount(0);

  await page.getByRole('tab', { name: '课程概况' }).click();
  await expectToast(page, '加入申请已发送', () => press(page, '申请加入', '确定'));
  await press(page, '返回', '我的课程');
  for (const list of ['收藏的课', '访问的课']) {
    await page.getByRole('tab', { name: list }).click();
    await expect(visibleButton(page, /Python程序设计/)).toBeVisible();
  }
  await press(page, /Python程序设计/, '取消收藏', '返回');
  await page.getByRole('tab', { name: '收藏的课' }).click();
  await expect(page.getByText('暂无数据')).toBeVisible();
});

test('an assistant manages their own resources and the students, but not what belongs to the teacher', async ({
  signedIn,
}) => {
  const page = await signedIn(ASSISTANT);
  await enterCourse(page);
  await press(page, '习题课', '求导公式.xlsx 更多', '删除', '是');
  await expect(visibleButton(page, '求导公式.xlsx')).toHaveCount(0);
  await press(page, '返回', '第三章 积分 更多', '删除');
  await expect(page.getByText('仅该资源的创建者或课程创建者才有权限删除')).toBeVisible();
  await press(page, '知道了', '第2页', '课程管理', '成员管理', '全部成员');
  await expect(page.getByText('王老师').filter({ visible: true })).toBeVisible();
  // The teacher is in the list as plain text, not as a button like the student below, so there is
  // nothing to open.
  await expect(visibleButton(page, '王老师')).toHaveCount(0);
  await press(page, '陈小明');
  const mute = page.getByRole('switch', { name: '成员禁言' });
  await mute.click();
  await press(page, '确定');
  await expect(mute).toBeChecked();
  // Opens the member anew. The locator `mute` is looked up again at each use, so the last check
  // reads the reopened screen.
  await press(page, '返回', '陈小明');
  await expect(mute).toBeChecked();
});
