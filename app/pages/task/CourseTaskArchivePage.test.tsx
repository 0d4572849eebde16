/*
 * Checks the progress pages of course tasks and MOOC tasks, in particular that they follow changes
 * made at the school while they are open. The teacher opens a page by its route after the course
 * has been set in the store. Tests about polling shorten the interval first and then change only
 * the simulated school, so the new state can reach the screen by a repeated request alone.
 */
import { userEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { getRouter, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openApp, openAppInCourse, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenIntervals } from '../../../test/timers';

/**
 * Opens the progress of a task of the math course. The callback runs after the course is set and
 * before the page opens, the moment at which a test can prepare what the page will find in the
 * store.
 */
async function openArchive(task_id: string, prepare = async () => {}) {
  await startAs('13800000001');
  const app = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  dispatch(HomeActions.setCourse({ id: 'math', role: 3 } as Course));
  await prepare();
  push('courseTaskArchive', { item: { group_id: 'math', task_id } });
  return app;
}

test('shows who has finished a task, and can be filtered by class', async () => {
  const { screen, user } = await openArchive('task-math-homework');
  await screen.findByText('完成数量: 1/2');
  screen.getByText('发布者:王老师');
  // Moves 林小红 to the second class in the store. The total of 1/2 then becomes 1/1 under that
  // class, and 陈小明 drops out.
  const data = { user_id: '1005', nickname: '林小红', role: 1, class_id: 'math-2' };
  dispatch(HomeActions.setGroupMembers({ method: 'put', id: '1005', data }));
  await user.press(screen.getByRole('button', { name: /全部班级/ }));
  await user.press(await screen.findByRole('radio', { name: '二班' }));
  await screen.findByText('完成数量: 1/1');
  expect(screen.queryByText('陈小明')).toBeNull();
});

test('a group whose members submit separately shows each of them, and who has finished since', async () => {
  shortenIntervals(30_000, 200);
  // Switches the project to separate submission, so that the group's row has members to show on a
  // page of its own.
  await school.change('tasks', 'task-math-project', { finish_type: 1 });
  const { screen, user } = await openArchive('task-math-project');
  await user.press(await screen.findByRole('button', { name: '学习小组/第01组' }));
  await screen.findByText('未完成（1）');
  screen.getByText('暂无已完成数据');
  screen.getByText('陈小明');
  // Written to the school only, while the detail page is open. The heading can not change unless
  // that page loads the archive again itself.
  const done = [{ user_id: '1004', group: 'assigned-1', finish_time: new Date().toISOString() }];
  await school.change('tasks', 'task-math-project', { done });
  await screen.findByText('已完成（1）');
});

test('closes once a colleague has revoked the task', async () => {
  shortenIntervals(30_000, 200);
  const { screen } = await openArchive('task-math-homework');
  await screen.findByText('完成数量: 1/2');
  // A new id makes the old one disappear from the school, which is how the open page finds out
  // that its task is gone.
  await school.change('tasks', 'task-math-homework', { id: 'published-again' });
  await waitForToast('任务已被撤销');
  await waitUntil(() => getRouter().name === 'Home');
});

test('groups that failed to load when the course opened are loaded again', async () => {
  await school.fail('querySubgroupGroup', { status: 500 });
  const { screen } = await openArchive('task-math-project', async () => {
    dispatch(HomeActions.querySubGroupSchemaList({ group_id: 'math' }));
    // The failed request must be over before the page opens; otherwise the page might still profit
    // from a request that was already running.
    await waitUntil(async () => (await school.requests('querySubgroupGroup')).length);
    await waitForIdle();
  });
  await screen.findByText('学习小组/第01组');
});

test('if the members of the course fail to load, an error shows instead of an empty list', async () => {
  await school.fail('group/queryMembers', { status: 500 });
  const { screen, user } = await openArchive('task-math-film');
  // An error with a retry has to appear here, as an empty list would claim that nobody was given
  // the task.
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('林小红');
});

test('the progress of a MOOC task shows in totals, which are polled', async () => {
  shortenIntervals(30_000, 200);
  const { screen } = await openAppInCourse('13800000001', { id: 'mooc', role: 3, course_property: '2' });
  // Fails the first loading, so the retry is covered before the totals are.
  await school.fail('mooc/queryTaskDetails', { status: 500 });
  push('courseMoocTaskArchive', { item: { name: '第一次作业', group_id: 'mooc', task_id: 'task-mooc-homework' } });
  await userEvent.press(await screen.findByText('重新加载'));
  await screen.findByText('完成数量: 12/44');
  screen.getByText('发布者:王老师');
  screen.getByText('批阅方式: 教师常规批阅');
  screen.getByText('批改数量: 4/12');
  // The page has to manage with totals and must not request the members of the course.
  expect(await school.requests('group/queryMembers')).toEqual([]);
  // Clears those who are done at the school; polling must bring 12/44 down to 0/44 without a
  // touch.
  await school.change('tasks', 'task-mooc-homework', { done: [] });
  await screen.findByText('完成数量: 0/44');
});
