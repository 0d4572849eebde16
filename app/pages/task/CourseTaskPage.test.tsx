/*
 * Covers the task list of a course for teachers and students: filters, start times, events, closed
 * courses, messages and MOOCs. Most tests enter through openTasks, which sets the course in the
 * store and then pushes the list. Those about messages push the route without setting a course, so
 * that the page has to rely on its parameters. Opening a task is checked by the name and
 * parameters of the route that it leads to.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, type CourseEvent, EventCode } from '#/domain/records';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, openAppInCourse, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenIntervals } from '../../../test/timers';

const teacher = { phone: '13800000001', role: 3 };
const student = { phone: '13800000011', role: 1 };
/**
 * Keeps the real clock function. The mock further down calls it, and would call itself without end
 * if it used Date.now instead.
 */
const { now } = Date;
const HOUR_MS = 60 * 60 * 1000;
const yesterday = new Date(Date.now() - 24 * HOUR_MS).toISOString();

/** Opens the tasks of a course that is open already. */
async function openTasks({ phone, role }: typeof teacher, course: Partial<Course> = {}) {
  await startAs(phone);
  const app = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  // The same course goes into the store and into the route, as the page can draw on both.
  const item = { id: 'math', role, ...course };
  dispatch(HomeActions.setCourse(item));
  push('courseTask', { item });
  // Returns only when tasks have arrived in the store, so callers can not use this with a course
  // without tasks.
  await waitUntil(({ home }) => home.taskNotices.length);
  return app;
}

test('a teacher can filter the tasks, and open the progress of one', async () => {
  const { screen, user } = await openTasks(teacher);
  // The tab has to remove the exam, and the search after it the first homework. What is left is
  // the group task.
  await user.press(await screen.findByRole('tab', { name: '作业' }));
  await waitUntil(() => !screen.queryByText('期中测验'));
  await user.press(screen.getByRole('button', { name: '搜索任务' }));
  await user.type(screen.getByPlaceholderText('请输入要搜索的关键字'), '小组');
  expect(screen.queryByText('第一次作业')).toBeNull();
  // getByRole throws if several buttons match, so this also checks that a single task remains.
  await user.press(screen.getByRole('button', { name: /^作业/ }));
  await screen.findByText('学习小组/第01组');
  screen.getByText('完成数量: 0/2');
});

test('a student can not open a task before it starts, except for question sets', async () => {
  // One hour ahead, far enough that the task can not begin while the test runs.
  const soon = new Date(Date.now() + HOUR_MS).toISOString();
  await school.change('tasks', 'task-math-film', { start_time: soon });
  const { screen, user } = await openTasks(student);
  await user.press(await screen.findByRole('button', { name: '导数的几何意义.mp4' }));
  await screen.findByText('任务尚未开始');
  await user.press(screen.getByText('确定'));
  // The page of a question set itself says when it starts.
  await user.press(await screen.findByRole('button', { name: '期中测验' }));
  // Here the exam opens directly, without the notice that held back the film.
  await waitUntil(() => getRouter().name === 'courseQAWeb');
  expect(getRouter().params).toMatchObject({ item: { id: 'math-exam', task_id: 'task-math-exam', published: 1 } });
});

test('an open list shows that a task has begun', async () => {
  // Comes before the list opens, so that the timer which the list starts is already a short one.
  shortenIntervals(5000);
  const soon = new Date(Date.now() + HOUR_MS).toISOString();
  await school.change('tasks', 'task-math-film', { start_time: soon });
  const { screen, user } = await openTasks(student);
  await user.press(await screen.findByRole('tab', { name: '自主观看' }));
  await screen.findByText('未开始');
  // With no request left running, the change below can be put down to the clock alone.
  await waitForIdle();
  // Moves the clock one hour ahead. The start was set to an hour after an earlier moment, so it
  // now lies in the past.
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() + HOUR_MS);
  await waitUntil(() => !screen.queryByText('未开始'));
  screen.getByText('进行中');
  // The mock would otherwise carry on into the tests that follow.
  clock.mockRestore();
});

test.each<{ what: string; id: string; isDone: boolean; event: CourseEvent }>([
  {
    what: 'their answers were sent back',
    id: 'task-math-homework',
    isDone: false,
    event: { msgCode: EventCode.answersReturned, msgBody: { group: { id: 'math' } } },
  },
  {
    what: 'their group has handed in',
    id: 'task-math-project',
    isDone: true,
    event: { msgCode: EventCode.subgroupTaskFinished, msgBody: { subgroup: { id: 'assigned-1', group_id: 'math' } } },
  },
])('an event updates the open task list of a student: $what', async ({ id, isDone, event }) => {
  // Rewrites at the school who is done, either this student since yesterday or nobody. The app is
  // not told about it.
  const finish = (done: boolean) =>
    school.change('tasks', id, { done: done ? [{ user_id: '1004', finish_time: yesterday }] : [] });
  // Reads the state from the store, where 2 stands for finished and 1 for unfinished.
  const shows = (done: boolean) =>
    waitUntil(({ home }) => home.taskNotices.find((task) => task.id === id)?.finish === (done ? 2 : 1));
  // The list first loads the opposite of the expected state. The final value can therefore not be
  // left over from the first loading.
  await finish(!isDone);
  await openTasks(student);
  await shows(!isDone);
  await waitForIdle();
  await finish(isDone);
  // Sent after the school has changed, because the event itself does not carry the new state; the
  // app has to fetch it.
  dispatch(ImActions.textMessageReceive(event));
  await shows(isDone);
});

test('students can not open the tasks of a course that is over and closed, until it is opened again', async () => {
  // Replaces the course settings for this test, so that the ended course no longer gives access to
  // its tasks.
  const closed = { success: true, data: { end_setting: { can_watch_module: [2] } } };
  await school.fail('group/filed/setting', { body: closed, times: 9 });
  const { screen, user } = await openTasks(student, { end_time: yesterday });
  await user.press(await screen.findByRole('button', { name: '第一次作业' }));
  await screen.findByText('课程结束后，教师关闭了对课程内容的访问');
  await user.press(screen.getByText('确定'));
  // This course comes without an end_time, while the route still contains yesterday's. The task
  // must open now, so the course in the store has to take precedence over the one in the route.
  dispatch(HomeActions.setCourse({ id: 'math', role: 1 }));
  await user.press(await screen.findByRole('button', { name: '第一次作业' }));
  await waitUntil(() => getRouter().name === 'courseQAWeb');
});

test('after the end of a course, students who may see its content can open its tasks from a message', async () => {
  await startAs(student.phone);
  const { screen, user } = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  // The course ended yesterday here too, but the settings are not replaced, and so the homework
  // opens.
  push('courseTask', { item: { id: 'math', role: 1, end_time: yesterday }, fromMessage: true });
  await user.press(await screen.findByRole('button', { name: '第一次作业' }));
  await waitUntil(() => getRouter().name === 'courseQAWeb');
});

test('tasks that fail to load can be retried, and a shared answer shows its folder', async () => {
  // Fails the first loading, so that the page has to offer a retry.
  await school.fail('queryTaskNotices', { status: 500 });
  await startAs(teacher.phone);
  const { screen, user } = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  push('courseTask', { item: { id: 'math', role: 3 }, fromMessage: true });
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('期中测验');
  // The role comes from the message, since no course was open.
  screen.getByText(/课程任务依托于备授课/);
  // The answer is listed under this tab with the path of its folder, which needs the resource tree
  // although no course was opened before.
  await user.press(screen.getByRole('tab', { name: '示范答卷展示' }));
  await screen.findByText('位置：/测练与讨论');
  screen.getByText('1份');
  pop();
  await waitUntil(({ home }) => home.taskNotices.length === 0);
  // Answers that are still under way may arrive now. The resources have to be empty even after
  // that, since the page has been closed.
  await waitForIdle();
  expect(readState(({ home }) => home.courseResources)).toEqual([]);
});

test('the tasks of a MOOC open with the MOOC flag, and show their progress in totals', async () => {
  const { screen, user } = await openAppInCourse(teacher.phone, { id: 'mooc', role: 3, course_property: '2' });
  push('courseMoocTask', { item: { id: 'mooc' } });
  await user.press(await screen.findByRole('tab', { name: '作业' }));
  // The MOOC list must leave out these two tabs. The wait for 作业 above ensures that the tabs have
  // rendered before their absence is checked.
  for (const name of ['课堂练习', '示范答卷展示']) expect(screen.queryByRole('tab', { name })).toBeNull();
  // A task offers two buttons: this one leads to its progress, the one pressed after going back
  // leads to its content.
  await user.press(await screen.findByRole('button', { name: /^作业/ }));
  await waitUntil(() => getRouter().name === 'courseMoocTaskArchive');
  pop();
  await waitForIdle();
  await user.press(await screen.findByRole('button', { name: '第一次作业' }));
  await waitUntil(() => getRouter().name === 'courseQAWeb');
  expect(getRouter().params).toMatchObject({ isMooc: true });
  // From its home page it opens like those of other courses.
  push('courseTask', { item: { id: 'mooc', course_property: '2' } });
  // The same course, reached through the ordinary route, has the tab that was missing before. The
  // route decides here, not the kind of course.
  await screen.findByRole('tab', { name: '示范答卷展示' });
});
