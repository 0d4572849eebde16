/*
 * Tests the reminder page through the running app: sign in by phone number, open the page from its
 * entry, then check the screen or the route that a press leads to. `school` plays the server, and
 * its `fail` and `change` prepare the answers. What the first load should meet has to be set
 * before `openReminders`, which starts the app.
 */
import { ImActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { getRouter } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Returns right after the press, without waiting for the list, so each test first waits for a text
 * of its own.
 */
async function openReminders(phone: string) {
  await startAs(phone);
  const app = await openApp();
  await app.user.press(await app.screen.findByText('任务提醒'));
  return app;
}

// The expected role is the `task_role` of the reminder, as the page passes that on and not the
// role of the signed-in user. The course in the route comes from a separate request made on the
// press.
test('a teacher sees the tasks to mark, and opens one with a teacher role', async () => {
  const { screen, user } = await openReminders('13800000001');
  await screen.findByText('批阅提醒1');
  await user.press(screen.getByRole('button', { name: '第一次测验' }));
  await waitUntil(() => getRouter().name === 'courseQAWeb');
  expect(getRouter().params).toMatchObject({
    role: 4,
    item: { id: 'math-test', task_id: 'task-math-test', paper_id: 'quote-math-test', published: 1 },
    course: { id: 'math', site_id: 'site-math' },
  });
});

test('a student sees the tasks to finish; if they fail to load, their count shows as --', async () => {
  // The failure is used up by the first load: the retry further down succeeds without any reset.
  await school.fail('un_finish', { status: 500 });
  const { screen, user } = await openReminders('13800000011');
  await screen.findByText('加载失败');
  screen.getByText('任务提醒（--）');
  expect(screen.queryByText('待批阅任务')).toBeNull();
  await user.press(screen.getByText('重新加载'));
  await screen.findByText('学习任务3');
  const url = 'https://films.example/derivative.mp4';
  // Fixes the answer for the film's address, so that the route can be compared with a known value.
  await school.fail('resource/queryResource', { body: { success: true, data: url } });
  await user.press(screen.getByRole('button', { name: '导数的几何意义.mp4' }));
  await waitUntil(() => getRouter().name === 'video');
  expect(getRouter().params).toMatchObject({ item: { url } });
});

// With the homework done, 2 tasks are left; once `done` is empty again, there are 3. The server is
// changed before the message is dispatched, so a reload caused by the message already finds the
// new state.
test('a task whose answers were returned to the student is listed again', async () => {
  const done = [{ user_id: '1004', finish_time: new Date().toISOString() }];
  await school.change('tasks', 'task-math-homework', { done });
  const { screen } = await openReminders('13800000011');
  await screen.findByText('学习任务2');
  await school.change('tasks', 'task-math-homework', { done: [] });
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.answersReturned, msgBody: { group: { id: 'math' } } }));
  await screen.findByText('学习任务3');
});

// The list that did load keeps its real count of 1, while the failed one has nothing to count and
// must not pass for an empty list.
test('if one of two lists fails to load, its count shows as --, not as 0', async () => {
  await school.fail('un_finish', { status: 500 });
  const { screen } = await openReminders('13800000001');
  await screen.findByText('批阅提醒1');
  await screen.findByText('加载失败');
  screen.getByText('--');
  expect(screen.queryByText('0')).toBeNull();
});

test('a MOOC discussion opens with the address for MOOCs', async () => {
  // Without finishers the discussion is still open for this student and so appears among the
  // reminders.
  await school.change('tasks', 'task-mooc-debate', { done: [] });
  const { screen, user } = await openReminders('13800000011');
  await user.press(await screen.findByRole('button', { name: '机器会思考吗？' }));
  await waitUntil(() => getRouter().name === 'discussWeb');
  expect(getRouter().params).toMatchObject({ source_url: expect.stringContaining('/mooc/discuss/') });
});
