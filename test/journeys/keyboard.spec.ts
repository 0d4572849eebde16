/*
 * Checks how the app reacts to the ways people operate it: Tab and Enter, the back button, double
 * clicks and taps, and input methods that compose text. Much of it concerns what must survive an
 * interruption, such as the focus, the caret, a half-composed word or an unsent form. Order
 * matters throughout, because a tap or a step back also takes the focus from a field, which can
 * end a composition or start a save.
 */
import { setTimeout } from 'node:timers/promises';
import type { Locator } from '@playwright/test';
import { enterCourse, expect, signIn, test, webPage } from './fixtures';
import { compose, press, visibleButton } from './steps';

test('a school can be chosen by keyboard, and Escape cancels that', async ({ newcomer }) => {
  const page = await newcomer();
  await page.getByRole('button', { name: '账号密码登录' }).press('Enter');
  // Waits until the list has loaded.
  const school = page.getByRole('button', { name: /^请选择学校 ./ });
  const before = await school.getAttribute('aria-label');

  await school.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(school).toBeFocused();
  expect(await school.getAttribute('aria-label')).toBe(before);

  await school.press('Enter');
  const other = page.getByRole('radio', { checked: false }).first();
  // Read before the choice: the locator looks for an unchecked row each time, so afterwards it
  // could find a different one.
  const name = await other.textContent();
  // Tabs until the row has the focus, five times at most. If it is not reached, Space lands
  // elsewhere and the name check below fails.
  for (let presses = 0; presses < 5 && !(await other.evaluate((row) => row === document.activeElement)); presses++) {
    await page.keyboard.press('Tab');
  }
  await page.keyboard.press('Space');
  await expect(school).toHaveAccessibleName(`请选择学校 ${name}`);
  await expect(school).toBeFocused();
});

test('Tab reaches only visible controls, and stays inside a dialog', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  // Ends on the last tab, so controls of the tabs left behind must be out of reach.
  for (const name of ['消息', '我的']) await page.getByRole('tab', { name }).click();
  /** The names of all controls that Tab reaches in one round. */
  const reached = async () => {
    const names: string[] = [];
    // A round is complete when the first name returns, as in A, B, C, A. After one press the last
    // name is also the first, hence the minimum of two.
    while (names.length < 2 || names.at(-1) !== names[0]) {
      await page.keyboard.press('Tab');
      names.push(
        await page.evaluate(() => {
          // Where nothing has the focus, an empty name is recorded and the round goes on.
          const focused = document.querySelector(':focus');
          return focused?.ariaLabel || focused?.textContent || '';
        }),
      );
    }
    return names.join();
  };
  const shown = await reached();
  expect(shown).toContain('退出Orvia');
  expect(shown).not.toMatch(/扫一扫|待办事项/);

  await page.getByRole('tab', { name: '首页' }).click();
  await press(page, '我的课程', '添加课程');
  await expect(page.getByRole('dialog')).toBeVisible();
  const choices = await reached();
  // The screen behind the dialog still has its buttons, but Tab must not get to them.
  expect(choices).toContain('加入课程');
  expect(choices).not.toMatch(/返回|首页/);
});

test('going back returns the focus to the button that opened the screen, also through a menu', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  const entry = page.getByRole('button', { name: '我的文档' });
  const folder = page.getByRole('button', { name: '备课资料', exact: true });
  const menu = page.getByRole('button', { name: '备课资料 更多' });
  await entry.press('Enter');
  await expect(page).toHaveTitle('我的文档');
  await folder.press('Enter');
  await expect(page).toHaveTitle('备课资料');
  await visibleButton(page, '返回').press('Enter');
  await expect(folder).toBeFocused();
  // The menu entry that opened the next screen is gone on return, so the focus must go to the
  // button that opened the menu.
  await menu.press('Enter');
  await visibleButton(page, '移动到').press('Enter');
  await visibleButton(page, '返回').press('Enter');
  await expect(menu).toBeFocused();

  // After a touch the focus is not marked, even if the user has typed meanwhile.
  await folder.tap();
  await page.getByPlaceholder('搜索关键字').filter({ visible: true }).fill('plan');
  await page.keyboard.press('Enter');
  await page.goBack();
  await expect(folder).toBeFocused();
  expect(await folder.evaluate((row) => row.matches(':focus-visible'))).toBe(false);
  await page.goBack();
  await expect(entry).toBeFocused();
});

test("the browser's back button closes a dialog before it leaves the screen", async ({ newcomer }) => {
  const page = await newcomer();
  await page.getByRole('button', { name: '账号密码登录' }).click();
  await page.getByRole('button', { name: /^请选择学校 ./ }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  // The first step back is used up by the dialog, and the heading shows that the screen stayed.
  // Only the second step leaves it.
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const heading = page.getByRole('heading', { name: '账号密码登录' });
  await expect(heading).toBeVisible();
  await page.goBack();
  await expect(heading).toHaveCount(0);
});

test('a double click works like a single one: it selects no text, and closes only one screen', async ({ newcomer }) => {
  const page = await newcomer();
  await page.getByRole('button', { name: '账号密码登录' }).dblclick();
  expect(await page.evaluate(() => String(getSelection()))).toBe('');
  await page.getByRole('button', { name: '忘记密码' }).last().click();
  // If both clicks counted, the sign-in screen beneath would close as well.
  await page.getByRole('button', { name: '返回' }).last().dblclick();
  await expect(page.getByRole('heading', { name: '账号密码登录' })).toBeVisible();
});

test('a double tap works like a single one, from the first tap on and with web pages, where undo counts each tap', async ({
  page,
}) => {
  // The place is measured once, before the first tap. All taps therefore hit the same point, even
  // if the target has been replaced or closed in between. Two taps are sent 100 ms apart.
  const tap = async (target: Locator, times: number) => {
    const { x, y, width, height } = (await target.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
    // On a busy machine, waiting for each tap to end would make them too slow.
    const tapLater = async (_: unknown, place: number) => {
      await setTimeout(place * 100);
      await page.touchscreen.tap(x + width / 2, y + height / 2);
    };
    await Promise.all(Array.from({ length: times }, tapLater));
  };
  // Starts from the bare page, since the very first tap in the app is part of the test.
  await page.goto('/');
  const agree = page.getByRole('button', { name: '同意' });
  await agree.waitFor();
  await tap(agree, 1);
  await page.getByRole('button', { name: '示范大学' }).click();
  await signIn(page, '13800000001');
  await enterCourse(page);
  await page.getByRole('button', { name: '课堂测验 更多' }).click();
  await page.getByRole('button', { name: '问答编辑' }).click();

  await webPage(page).getByRole('button', { name: /^1\. / }).click();
  // Keeps the following taps apart from this click, so that they are not taken as its
  // continuation.
  await page.waitForTimeout(400);
  // "确认删除" replaces it at the same place.
  await tap(webPage(page).getByRole('button', { name: '删除', exact: true }), 2);
  // Had the second tap counted, it would have hit this button and confirmed the deletion.
  await expect(webPage(page).getByRole('button', { name: '确认删除' })).toBeVisible();
  await page.waitForTimeout(400);
  await tap(webPage(page).getByRole('button', { name: '返回' }), 2);
  await expect(page.getByRole('button', { name: '课堂测验 更多' })).toBeVisible();

  await page.goto('/from-web?web_path=/mycourse/math/resource/math-note');
  const line = webPage(page).getByRole('textbox', { name: '笔记' }).getByText('例：');
  await line.click();
  await page.keyboard.press('End');
  for (const word of ['一', '二']) {
    await page.keyboard.insertText(word);
    // What is written later is undone separately.
    await page.waitForTimeout(600);
  }
  await expect(line).toHaveText(/一二$/);
  await tap(webPage(page).getByRole('button', { name: '撤销' }), 2);
  // Here both taps must count. After a single undo the first word would still be there.
  await expect(line).toHaveText(/1。$/);
});

test('a switch and a date picker work by keyboard', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  for (const name of ['我的课程', '添加课程', '创建课程']) await page.getByRole('button', { name }).press('Enter');
  const lock = page.getByRole('switch', { name: '锁定状态' });
  await lock.press('Space');
  await expect(lock).toBeChecked();

  await page.getByRole('button', { name: '截止时间' }).press('Enter');
  const year = page.getByRole('slider', { name: '年' });
  // Parsing stops at the unit: "2030年" gives 2030, and the first key press must then lead to
  // "2031年".
  const start = Number.parseInt((await year.getAttribute('aria-valuetext')) ?? '', 10);
  // The wheel first scrolls to the current date.
  await expect.poll(() => year.locator('> *').evaluate((wheel) => wheel.scrollTop)).toBeGreaterThan(0);
  // Each value is awaited before the next key, so a lost or doubled step shows at once.
  for (const more of [1, 2, 3]) {
    await year.press('ArrowDown');
    await expect(year).toHaveAttribute('aria-valuetext', `${start + more}年`);
  }
});

test('a list that failed to load can be retried by keyboard', async ({ signedIn, school }) => {
  const page = await signedIn('13800000001');
  // Set before the list is opened, so that its first load fails. The retry must get the list.
  await school.fail('group/teacher/groups', { status: 500 });
  await page.getByRole('button', { name: '我的课程' }).press('Enter');
  await page.getByRole('button', { name: '重新加载' }).press('Enter');
  await expect(page.getByText('高等数学')).toBeVisible();
});

test('a field reports Chinese text only once it is composed', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await enterCourse(page);
  await press(page, '分组', '修改标题');
  const title = page.getByRole('dialog').getByRole('textbox');
  await title.fill('');
  // Leaves the composition open and returns a function that ends it with the chosen text. Until
  // then the field shows the typed letters.
  const choose = await compose(page, 'yantaoxiaozu');
  await expect(title).toHaveValue('yantaoxiaozu');
  await choose('研讨小组');
  await title.press('Enter');
  await expect(visibleButton(page, '研讨小组的小组')).toBeVisible();

  await press(page, '分组方案');
  const name = page.getByPlaceholder('请输入').first();
  await name.focus();
  // Ten characters are chosen and eight stay: the limit must also hold for text that arrives
  // through a composition.
  await (await compose(page, 'qimofuxi'))('期末复习第一轮及答疑');
  await expect(name).toHaveValue('期末复习第一轮及');
  // An unfinished composition counts as text once the user leaves the field.
  await name.fill('');
  await compose(page, 'zu');
  // The complaint is about the number of groups, not the name, so the unfinished letters were
  // accepted as a name.
  await press(page, '确定');
  await expect(page.getByText('小组数量不能为空')).toBeVisible();
});

test('leaving a form with unsent text asks first, whichever way the user leaves', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await press(page, '我的课程', '添加课程', '创建课程');
  const name = page.getByPlaceholder('请输入课程名称');
  const question = page.getByText('填写的内容还没有提交');
  await name.fill('线性代数');
  await press(page, /截止时间/);
  // With the date picker open, going back closes only the picker and does not ask about the text
  // yet.
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);

  // A double press opens only one dialog.
  await page.goBack();
  await page.goBack();
  await expect(question).toHaveCount(1);
  await press(page, '继续填写');
  // On a reload the browser itself asks.
  page.once('dialog', (asked) => void asked.dismiss());
  // The listener above must be in place before the reload. Dismissing the browser's question means
  // staying, so the text is still there.
  await page.evaluate(() => location.reload());
  await expect(name).toHaveValue('线性代数');

  await name.fill('');
  // Letters still being composed also count as unsent text, and must be intact after the user
  // decides to stay.
  await compose(page, 'xian');
  await page.goBack();
  await press(page, '继续填写');
  await expect(name).toHaveValue('xian');
  await press(page, '返回', '离开');
  await expect(name).toHaveCount(0);
});

test('a text that is saved on blur can be discarded after a failure', async ({ signedIn, school }) => {
  const page = await signedIn('13800000001');
  await enterCourse(page);
  await press(page, '第2页', '课程管理', '课程设置');
  const name = page.getByPlaceholder('请输入课程名称');
  await name.fill('线性代数');
  // Aborted here, because browsers retry a request whose connection the server has closed.
  await page.route('**/group/updateGroup**', (route) => route.abort(), { times: 1 });
  // Going back takes the focus from the field, which starts the save. That request is aborted, so
  // the app must ask before it drops the text.
  await page.goBack();
  await press(page, '离开');
  await expect(name).toHaveCount(0);
  await press(page, '课程设置');
  await expect(name).toHaveValue('高等数学');
  // The aborted request did not reach the school, and leaving must not have sent another one.
  expect(await school.requests('group/updateGroup')).toEqual([]);
});

test('a search also matches letters that are still being composed, and a tap opens the row that was under it', async ({
  signedIn,
}) => {
  const page = await signedIn('13800000001');
  await enterCourse(page);
  await press(page, '第2页', '课程管理', '成员管理', '全部成员');
  const search = page.getByPlaceholder('请输入：姓名/学号');
  // The tap takes the focus from the search field and so ends the composition. The list may change
  // at that moment, yet the row that was touched has to open.
  const opens = async (name: string) => {
    await visibleButton(page, name).tap();
    await expect(page.getByRole('heading', { name: '成员信息' })).toBeVisible();
    await page.goBack();
  };
  await search.tap();
  await compose(page, 's002');
  await expect(visibleButton(page, '陈小明')).toBeHidden();
  await opens('林小红');

  await search.fill('');
  await expect(visibleButton(page, '陈小明')).toBeVisible();
  await search.tap();
  // No match: the whole list shows again, not the result for "s00".
  const choose = await compose(page, 's009');
  await expect(visibleButton(page, '李助教')).toBeVisible();
  // The chosen character replaces the letters, and now the list is filtered by it.
  await choose('陈');
  await expect(visibleButton(page, '林小红')).toBeHidden();
  await search.fill('');
  await search.tap();
  // These letters match nobody, so the whole list is on show when the row is tapped. The tap turns
  // them into a real search text, which is why the list is empty on return.
  await compose(page, 'lin');
  await opens('陈小明');
  await expect(page.getByText('暂无数据')).toBeVisible();
});

test('after a dialog the focus returns to the text field, with its caret', async ({ signedIn }) => {
  const [teacher, assistant] = await Promise.all(['13800000001', '13800000002'].map(signedIn));
  if (!teacher || !assistant) throw new Error('Two people take part');
  for (const page of [teacher, assistant]) {
    await enterCourse(page);
    await press(page, '进入课堂');
  }
  const asked = assistant.getByText('教师已打开其他课件，是否进入查看');
  await press(teacher, /下一活动$/);
  await expect(asked).toBeVisible();
  // Accepting brings the assistant to the activity with the text field. The second question is
  // declined, so that this field stays on the screen.
  await press(assistant, '确定');
  const words = webPage(assistant).getByRole('textbox', { name: '发表' });
  await words.pressSequentially('左限');
  // Puts the caret between the two characters. Text inserted after the dialog must land there: a
  // caret moved to the end would give "左限极" instead.
  await words.press('ArrowLeft');
  await press(teacher, /下一活动$/);
  await expect(asked).toBeVisible();
  await press(assistant, '取消');
  await expect(words).toBeFocused();
  await assistant.keyboard.insertText('极');
  await expect(words).toHaveValue('左极限');
});
