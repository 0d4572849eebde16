/*
 * Lets two teachers edit the same published task with the event channel cut, so neither app is
 * told what the other one saved. Both open the form before either saves, which makes the second
 * save start from outdated values. The rounds cover changes to different fields, changes to the
 * same field, and a task withdrawn under an open form.
 */
import type { Page } from '@playwright/test';
import { enterCourse, expect, test } from './fixtures';
import { expectToast, press, visibleButton } from './steps';

const choose = (page: Page, name: string, entry: string) => press(page, `${name} 更多`, entry);
const student = (page: Page, name: string) => page.getByRole('checkbox', { name });

/** Changes the end of the task in the form, by one key press for each day. */
async function moveEnd(page: Page, ...keys: string[]) {
  await press(page, /^截止时间/);
  const picker = page.getByRole('dialog', { name: '截止时间' });
  for (const key of keys) await picker.getByRole('slider', { name: '日' }).press(key);
  await picker.getByRole('button', { name: '确定' }).click();
}

test('two teachers change one task at the same time, without events: both changes are saved', async ({
  signedIn,
  school,
}) => {
  test.slow();
  const [teacher, assistant] = await Promise.all([signedIn('13800000001'), signedIn('13800000002')]);
  const both = [teacher, assistant];
  await Promise.all(both.map(enterCourse));
  await choose(teacher, '教学进度.pdf', '发布任务');
  await press(teacher, /^任务分配/);
  await teacher.getByRole('radio', { name: '个人' }).click();
  await student(teacher, '陈小明').click();
  // The assistant still gets the event of the new task.
  await Promise.all([assistant.waitForResponse(/queryCourseResources/), press(teacher, '确定')]);

  // From now on the event channel is down for both.
  for (const account of ['t001', 'a001']) await school.im(account, 'refuse', 1000);
  // Comes after both refusals are in place: a client dropped earlier could connect again at once.
  for (const account of ['t001', 'a001']) await school.im(account, 'drop');
  // Opens both forms before anything is changed. The ticked student also shows that each form has
  // loaded the task.
  const open = async () => {
    for (const page of both) await choose(page, '教学进度.pdf', '修改发布');
    for (const page of both) await expect(student(page, '陈小明')).toBeChecked();
  };
  const end = (page: Page) => visibleButton(page, /^截止时间/).innerText();
  await open();
  await student(assistant, '林小红').click();
  await expectToast(assistant, '修改成功!', () => press(assistant, '确定'));
  // The teacher's form still lacks the student just added by the assistant. Saving the new end
  // must not remove that student again.
  await moveEnd(teacher, 'ArrowDown');
  await expectToast(teacher, '修改成功!', () => press(teacher, '确定'));

  await open();
  for (const page of both) await expect(student(page, '林小红')).toBeChecked();
  expect(await end(assistant)).toBe(await end(teacher));
  await moveEnd(assistant, 'ArrowDown');
  await expectToast(assistant, '修改成功!', () => press(assistant, '确定'));
  // Now both change the same field, by one and by two days, so the results differ and show whose
  // save counted: the later one.
  await moveEnd(teacher, 'ArrowDown', 'ArrowDown');
  const last = await end(teacher);
  await expectToast(teacher, '修改成功!', () => press(teacher, '确定'));
  await open();
  for (const page of both) expect(await end(page)).toBe(last);

  // The teacher's form is still open when the task disappears, so confirming it must report the
  // withdrawal. Afterwards the menu offers publishing again instead of changing.
  await press(assistant, '全部撤回', '是');
  await press(teacher, '确定');
  await expect(teacher.getByText('任务已被撤销')).toBeVisible();
  await teacher.getByRole('button', { name: '教学进度.pdf 更多' }).click();
  await expect(teacher.getByRole('button', { name: '发布任务' })).toBeVisible();
});
