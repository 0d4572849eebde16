/*
 * Plays tasks and answer sheets from both sides, mostly with a teacher and a student on separate
 * pages at the same time. One side acts and the other's open screen must follow, so many checks
 * wait for a page that nobody has touched. The sheets are web pages in a frame and are reached
 * through `webPage`, while lists, menus and dialogs belong to the app around them. Server data,
 * tokens, delays and the page's clock are changed to reach deadlines and failures. Waits for a
 * response are created before the action that causes it and awaited after it.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, simulateBadNetwork, test, webPage } from './fixtures';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

/** The row of a task in the open task list. */
const task = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).locator('..');

async function openTasks(page: Page) {
  await enterCourse(page);
  await page.getByText('作业任务').click();
}

/**
 * Opens the menu of a resource and picks an entry. The menu button is named after the resource,
 * for example 课堂测验 更多.
 */
async function choose(teacher: Page, name: string, entry: string) {
  await teacher.getByRole('button', { name: `${name} 更多` }).click();
  await teacher.getByRole('button', { name: entry }).click();
}

/** Moves a time in the task form back by a year. */
async function putBack(teacher: Page, name: '开始时间' | '截止时间') {
  // The button's name goes on with the chosen time, so only its beginning is matched.
  const row = teacher.getByRole('button', { name: new RegExp(`^${name}`) });
  const before = await row.innerText();
  await row.click();
  const picker = teacher.getByRole('dialog', { name });
  await picker.getByRole('slider', { name: '年' }).press('ArrowUp');
  await picker.getByRole('button', { name: '确定' }).click();
  await expect(picker).toBeHidden();
  // Proves that the key press has changed the time and that the form has taken it over. The text
  // before was read as inner text, so it is compared as such.
  await expect(row).not.toHaveText(before, { useInnerText: true });
}

test('a student finishes a task after its deadline on a bad network, and the teacher revokes the task', async ({
  signedIn,
}) => {
  test.slow();
  const [teacher, student] = await Promise.all([signedIn(TEACHER), signedIn(STUDENT)]);
  await Promise.all([enterCourse(teacher), enterCourse(student)]);
  // Starts after both have entered the course, so the losses hit the task list and the finishing.
  // The first notice query never reaches the server; the first finishing does, but the student's
  // page doesn't learn of it.
  await simulateBadNetwork(student, { queryTaskNotices: 'request', finishActivity: 'answer' });
  await student.getByText('作业任务').click();
  await expect(task(student, '第一次作业')).toContainText('进行中');

  await choose(teacher, '教学进度.pdf', '发布任务');
  await teacher.getByRole('button', { name: '允许补交' }).click();
  await teacher.getByRole('radio', { name: '是' }).click();
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(task(student, '教学进度.pdf')).toContainText('进行中');
  await choose(teacher, '教学进度.pdf', '修改发布');
  // The start goes first: with a start of today, an end a year ago would lie before it.
  for (const name of ['开始时间', '截止时间'] as const) await putBack(teacher, name);
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(task(student, '教学进度.pdf')).toContainText('已截止');

  await student.getByRole('button', { name: '教学进度.pdf' }).click();
  await student.getByRole('button', { name: '点我完成任务' }).click();
  // The response gets lost: the page reloads, and shows that the task is done.
  await student.getByRole('dialog').getByRole('button', { name: '确定' }).click();
  // The deadline is a year ago, so the task counts as handed in late, which the teacher has
  // allowed above.
  await expect(student.getByRole('button', { name: '已完成（补交）' })).toBeVisible();
  await student.goBack();
  await expect(task(student, '教学进度.pdf')).toContainText('已完成');

  await teacher.getByRole('button', { name: '自主观看' }).first().click();
  // One of the two students has finished. The lost response must not have hidden that from the
  // teacher, nor counted it twice.
  await expect(teacher.getByText('完成数量: 1/2')).toBeVisible();
  await teacher.goBack();
  await choose(teacher, '教学进度.pdf', '修改发布');
  await teacher.getByRole('button', { name: '全部撤回' }).click();
  await teacher.getByRole('dialog').getByRole('button', { name: '是' }).click();
  await expect(student.getByRole('button', { name: '教学进度.pdf' })).toHaveCount(0);
});

test('a student submits a test with an expired token; the teacher ends and marks it, and the student sees the result', async ({
  signedIn,
  school,
}) => {
  test.slow();
  const [teacher, student] = await Promise.all([signedIn(TEACHER), signedIn(STUDENT)]);
  await Promise.all([enterCourse(teacher), openTasks(student)]);
  await choose(teacher, '课堂测验', '发布任务');
  await teacher.getByRole('button', { name: '确定' }).click();
  await expect(task(student, '课堂测验')).toContainText('进行中');

  await student.getByRole('button', { name: '课堂测验' }).click();
  // The words beside it select it, too.
  await webPage(student).locator('label').getByText('1', { exact: true }).tap();
  await expect(webPage(student).getByRole('radio', { name: '1' })).toBeChecked();
  await webPage(student).getByRole('textbox').fill('越来越近');
  await teacher.getByRole('button', { name: '课堂测验', exact: true }).click();
  await expect(webPage(teacher).getByText('未提交：陈小明、林小红')).toBeVisible();
  // Expires the token between writing and handing in, so that the submission has to survive a
  // refusal and a refresh.
  await school.tokens(STUDENT, 'expired');
  await webPage(student).getByRole('button', { name: '提交' }).click();
  await expect(webPage(student).getByText('还可以提交1次')).toBeVisible();
  await student.goBack();
  await expect(task(student, '课堂测验')).toContainText('已完成');
  // The teacher's open page shows what is handed in.
  await expect(webPage(teacher).getByText('陈小明：待批改')).toBeVisible();
  await teacher.goBack();

  await choose(teacher, '课堂测验', '修改发布');
  // The first click is in the form, the second one confirms it in the dialog.
  await teacher.getByRole('button', { name: '结束答题' }).click();
  await teacher.getByRole('dialog').getByRole('button', { name: '结束答题' }).click();
  await teacher.getByRole('button', { name: '课堂测验', exact: true }).click();
  await webPage(teacher).getByText('陈小明：待批改').click();
  // The question is a dialog of the browser and opens during the click, so its handler must be
  // there before. Saying no keeps the paper with the teacher, who then marks it.
  teacher.once('dialog', (question) => question.dismiss());
  await webPage(teacher).getByRole('button', { name: '发回重做' }).click();
  await webPage(teacher).getByRole('spinbutton').last().fill('40');
  await webPage(teacher).getByRole('button', { name: '保存批改' }).click();
  await expect(webPage(teacher).getByText('陈小明：40分')).toBeVisible();

  await student.getByRole('button', { name: '课堂测验' }).click();
  await expect(webPage(student).getByText('总分：40')).toBeVisible();
  await expect(webPage(student).getByRole('button', { name: '提交' })).toHaveCount(0);
});

test("a colleague's marks don't replace those that a teacher has begun to type", async ({ signedIn }) => {
  const [teacher, assistant] = await Promise.all([signedIn(TEACHER), signedIn('13800000002')]);
  // Finds a student's paper by its state, so a click on it also waits until the page shows that
  // state.
  const paper = (page: Page, state: string) => webPage(page).getByText(`林小红：${state}`);
  const mark = (page: Page) => webPage(page).getByRole('spinbutton').last();
  for (const page of [teacher, assistant]) {
    await enterCourse(page);
    for (const name of ['第一章 函数与极限', '第一次作业'])
      await page.getByRole('button', { name, exact: true }).click();
    await paper(page, '待批改').click();
  }
  // Typed but not saved: the paper still counts as unmarked in the next line.
  await mark(teacher).fill('30');
  await paper(teacher, '待批改').click();
  await mark(assistant).fill('20');
  await webPage(assistant).getByRole('button', { name: '保存批改' }).click();
  // The new state shows that the colleague's 20 has arrived here. The field must keep the 30 all
  // the same.
  await paper(teacher, '20分').click();
  await expect(mark(teacher)).toHaveValue('30');
});

test('an open answer sheet follows its end while a student writes, and its total waits for the marks', async ({
  signedIn,
  school,
}) => {
  const student = await signedIn(STUDENT);
  await openTasks(student);
  // Changes the end at the school without telling the page. It counts from the clock of the test,
  // which fastForward doesn't move.
  const changeEnd = (minutes: number) =>
    school.change('tasks', 'task-math-homework', {
      end_time: new Date(Date.now() + minutes * 60_000).toISOString(),
    });
  const announceEnd = async (minutes: number) => {
    await changeEnd(minutes);
    const content = { node_id: 'math-homework' };
    // The message names the course and the task but not the new end, so the page has to ask for
    // it. That is why the end is changed first.
    await school.push(STUDENT, { msgCode: 20010, msgBody: { group: { id: 'math' }, content } });
  };
  await changeEnd(10);
  // Comes before the sheet is opened, so that its timers run on the clock that the test can move.
  await student.clock.install();
  await student.getByRole('button', { name: '第一次作业' }).click();
  const words = webPage(student).getByRole('textbox');
  const deadline = webPage(student).getByText('截止时间');
  const closed = webPage(student).getByText('答题已截止，已自动提交');
  // Types at the cursor instead of replacing the text, so 越来 and 越近 add up, and returns once the
  // server has answered.
  const write = async (text: string) => {
    const kept = student.waitForResponse(/answer\/keep/);
    await words.pressSequentially(text);
    await kept;
  };

  await write('越来');
  const before = await deadline.innerText();
  await announceEnd(20);
  await expect(deadline).not.toHaveText(before);
  // Ten minutes on, the first end has come but the announced one, at twenty minutes, has not. The
  // field keeps its focus, so the sheet was neither closed nor rebuilt.
  await student.clock.fastForward(600_000);
  await expect(words).toBeFocused();
  await write('越近');
  // Not announced: the sheet closes when the page's clock reaches the twenty minutes that it knows
  // of.
  await changeEnd(0);
  await student.clock.fastForward(600_000);
  await expect(closed).toBeVisible();

  // The page's clock is twenty minutes ahead by now and past this end, yet the sheet must open
  // again with the words in it.
  await announceEnd(10);
  await expect(words).toHaveValue('越来越近');
  await write('。');
  await announceEnd(0);
  await expect(closed).toBeVisible();
  await expect(words).toHaveValue(/。/);
  await school.change('tasks', 'task-math-homework', { push_paper: { answer_visible: 2 } });
  await expect(webPage(student).getByText('得分：待批改')).toBeVisible();
  // No total may appear as long as an answer waits for its marks.
  await expect(webPage(student).getByText('总分')).toHaveCount(0);
});

test('an open answer sheet follows corrected questions, and closes while its start is moved', async ({
  signedIn,
  school,
}) => {
  test.slow();
  const [teacher, student] = await Promise.all([signedIn(TEACHER), signedIn(STUDENT)]);
  await Promise.all([enterCourse(teacher), openTasks(student)]);
  await student.getByRole('button', { name: '第一次作业' }).click();
  // Exact, because the name 2 would otherwise match the corrected option 2. as well.
  const choice = (name: string) => webPage(student).getByRole('radio', { name, exact: true });
  await choice('2').check();
  await webPage(student).getByRole('textbox').fill('越来越近');

  await teacher.getByRole('button', { name: '第一章 函数与极限', exact: true }).click();
  await choose(teacher, '第一次作业', '问答编辑');
  await webPage(teacher).getByRole('button', { name: /^1\. / }).click();
  await webPage(teacher).getByRole('textbox', { name: '选项B' }).click();
  // Puts the cursor behind the text, so that the full stop turns 2 into 2. and doesn't replace it.
  await teacher.keyboard.press('End');
  await teacher.keyboard.type('.');
  // The choice belongs to the option and not to its words, so it stays when they are corrected.
  await expect(choice('2.')).toBeChecked();
  const saved = teacher.waitForResponse(/updatePaper/);
  await webPage(teacher).getByRole('button', { name: '删除选项A' }).click();
  await saved;
  // The new sheet arrives late, without what was written meanwhile.
  await school.delayResponse('paper_mobile', 2000);
  await student.waitForRequest(/paper_mobile/);
  await webPage(student).getByRole('textbox').fill('越来越近。');
  await webPage(student).getByRole('textbox').blur();
  // The removed option tells that the delayed sheet has arrived, so the text is compared after the
  // update and not before it.
  await expect(choice('1')).toHaveCount(0);
  // Read once, without the retries of toHaveValue: the words must be there already, not be
  // restored a moment later.
  expect(await webPage(student).getByRole('textbox').inputValue()).toBe('越来越近。');
  await expect(choice('2.')).toBeChecked();

  const moveStart = (days: number) =>
    school.change('tasks', 'task-math-homework', {
      start_time: new Date(Date.now() + days * 86_400_000).toISOString(),
    });
  // A start 86,400,000 ms ahead, one day, closes the open sheet. Moving it back to now must bring
  // back the words and the choice.
  await moveStart(1);
  await expect(webPage(student).getByText('答题将于')).toBeVisible();
  await moveStart(0);
  await expect(webPage(student).getByRole('textbox')).toHaveValue('越来越近。');
  await expect(choice('2.')).toBeChecked();
});

test('a student goes on with an answer on another device, and on the first one again', async ({ signedIn }) => {
  test.slow();
  // The same student twice, on two pages that share the account but have to exchange the answer
  // through the server.
  const [phone, computer] = await Promise.all([signedIn(STUDENT), signedIn(STUDENT)]);
  const words = (page: Page) => webPage(page).getByRole('textbox');
  for (const page of [phone, computer]) await openTasks(page);
  await phone.getByRole('button', { name: '第一次作业' }).click();
  await webPage(phone).getByRole('radio', { name: '1' }).check();
  await words(phone).fill('越来越');
  // Closes the sheet before it hears that the words have arrived.
  await phone.goBack();

  await computer.getByRole('button', { name: '第一次作业' }).click();
  await expect(words(computer)).toHaveValue('越来越');
  const kept = computer.waitForResponse(/answer\/keep/);
  await words(computer).fill('越来越近');
  await kept;
  // The first device may still hold its older words, but the newer ones from the other device must
  // win.
  await phone.getByRole('button', { name: '第一次作业' }).click();
  await expect(words(phone)).toHaveValue('越来越近');
  const added = phone.waitForResponse(/answer\/keep/);
  await words(phone).fill('越来越近。');
  await added;
  // The sheet has been open here all the time.
  await expect(words(computer)).toHaveValue('越来越近。');
  await webPage(phone).getByRole('button', { name: '提交' }).click();
  await expect(webPage(phone).getByText('已提交')).toBeVisible();
  await expect(words(phone)).toHaveValue('越来越近。');
  await expect(webPage(phone).getByRole('radio', { name: '1' })).toBeChecked();
  await expect(webPage(computer).getByText('已提交')).toBeVisible();

  // What shows here can be handed in here, though it was written there.
  await words(computer).fill('越来越近！');
  await expect(words(phone)).toHaveValue('越来越近！');
  // The second and last submission. The words come from the other device, so the sheet must hand
  // in what it shows and not just what was typed here.
  await webPage(phone).getByRole('button', { name: '提交' }).click();
  await expect(webPage(phone).getByText('提交次数已用完')).toBeVisible();
  await expect(words(phone)).toHaveValue('越来越近！');
});

test('a student whose old phone has no storage left hands in on a slow line, and leaves at once', async ({
  signedIn,
  school,
}) => {
  const student = await signedIn(STUDENT);
  // Runs in documents that load from now on, including the frame of the sheet, and takes away two
  // features that old browsers lack.
  await student.addInitScript(() => {
    Reflect.deleteProperty(AbortSignal, 'timeout');
    Reflect.deleteProperty(SubmitEvent.prototype, 'submitter');
  });
  await openTasks(student);
  await student.getByRole('button', { name: '第一次作业' }).click();
  const words = webPage(student).getByRole('textbox');
  await words.waitFor();
  // Fills the storage to the last character. It starts with pieces of 4,194,304 characters and
  // halves the size whenever one doesn't fit, down to 1. The key contains the number of entries,
  // so a new piece doesn't replace an earlier one.
  await student.evaluate(() => {
    let size = 2 ** 22;
    while (size >= 1) {
      try {
        localStorage.setItem(`full-${localStorage.length}`, 'x'.repeat(size));
      } catch {
        size /= 2;
      }
    }
  });
  // Only what is handed in arrives.
  await student.route('**/answer/keep', (route) => route.abort());
  // Holds the submission back for a second, so that the student has left the sheet before it goes
  // out. It must arrive nevertheless.
  await student.route('**/answer/handIn', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue();
  });
  await words.fill('越来越近');
  await webPage(student).getByRole('button', { name: '提交' }).click();
  await student.goBack();
  await expect.poll(async () => JSON.stringify(await school.requests('answer/handIn'))).toContain('越来越近');
});

test('a student who has been writing an answer for more than an hour is still studying', async ({
  signedIn,
  school,
}) => {
  const student = await signedIn(STUDENT);
  await student.clock.install();
  // Loads the app again, so that its timers start on the installed clock.
  await student.goto('/');
  await openTasks(student);
  await student.getByRole('button', { name: '第一次作业' }).click();
  const words = webPage(student).getByRole('textbox');
  // Two pauses of 45 minutes make an hour and a half in all, but the typing between them has to
  // count as activity.
  for (const text of ['越来', '越近']) {
    await words.pressSequentially(text);
    await student.clock.fastForward('45:00');
  }
  const minutes = async () => (await school.requests('learnRecord')).length;
  const before = await minutes();
  // One more minute must bring a further record, which shows that the study time is still being
  // counted.
  await student.clock.fastForward('01:00');
  await expect.poll(minutes).toBeGreaterThan(before);
  await expect(student.getByText('长时间未操作')).toHaveCount(0);
});
