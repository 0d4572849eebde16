/*
 * Runs the task flows against a simulated school: loading tasks, the to-do lists, publishing, and
 * changing, ending, withdrawing or finishing a task. Each test signs in as a teacher or a student,
 * dispatches an action and waits for a toast, a state or a request. The result is then often read
 * from the school itself through keptTask, so that a toast alone doesn't count as a success.
 * Failures are set up just before the action that should meet them.
 */
import { AuthActions, HomeActions } from '#/actions';
import type { TaskSettings } from '#/actions/course/tasks';
import type { Course, ResourceNode, Task, User } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
/**
 * Shared by the publishing and changing tests, which look for exactly this string in the stored
 * task.
 */
const tomorrow = new Date(Date.now() + 24 * 60 * 60 * 1000).toISOString();
const times = { start_time: new Date().toISOString(), end_time: tomorrow };

/** Opens the course as one of its people, with its tasks loaded. */
async function openAs(phone: string, role: number) {
  await startAs(phone);
  dispatch(HomeActions.setCourse({ id: group_id, role } as Course));
  dispatch(HomeActions.getTaskNotices({ group_id }));
  // Resolves to the loaded tasks, since waitUntil hands back the truthy value of its condition. An
  // empty list has length 0 and keeps it waiting, so callers get at least one task.
  return waitUntil(({ home }) => home.taskNotices.length && home.taskNotices);
}
/** The task on a resource as the school keeps it. */
async function keptTask(node_id: string) {
  // Asks the server directly and bypasses the store, so the tests see what was really saved.
  const answer = await HomeApi.queryTaskNotices({ group_id, role: 3 });
  if (!answer?.success) throw new Error('no tasks');
  // Tasks come in two lists, depending on the role of the user in them. Both are searched, and a
  // withdrawn task gives undefined.
  return [...answer.data.teacher_tasks, ...answer.data.student_tasks].find((task) => task.node_id === node_id);
}

test('loads what a student has to do, and for a teacher everything', async () => {
  const forStudent = await openAs('13800000011', 1);
  // The fields with an underscore don't come from the server: they are added for display when the
  // tasks are loaded.
  expect(forStudent.find(({ node_id }) => node_id === 'math-project')).toMatchObject({
    id: 'task-math-project',
    _formatKey: 'student',
    _taskTypeText: '作业',
    _assignTypeText: '小组合作',
    _isSurveyTask: true,
  });
  const forTeacher = await openAs('13800000001', 3);
  // Compares with a list of the same length that holds only teacher, so a single task in the
  // student's format fails the test.
  expect(forTeacher.map(({ _formatKey }) => _formatKey)).toEqual(forTeacher.map(() => 'teacher'));
});

describe('the to-do lists of the user', () => {
  const load = () => dispatch(HomeActions.getUnDealTasks());
  const waiting = () => readState(({ home }) => home.homeUnDealTasks);
  const shown = (tasks: Task[]) => tasks.map(({ name, task_role }) => [name, task_role]);

  test('contain tasks to mark, latest end first, but no questionnaires and no peer marking', async () => {
    await startAs('13800000001');
    load();
    // The unCheck list is filled only from an answer that succeeded, so a length above 0 shows
    // that loading is over.
    await waitUntil(() => waiting().unCheck.length);
    // Compares the whole list, so a questionnaire or a peer marking that slipped through would
    // fail the test as well as a wrong order.
    expect(shown(waiting().unCheck)).toEqual([
      ['第一次作业', 4],
      ['第一次测验', 4],
    ]);
  });

  test('contain tasks to finish for a student, who has none to mark', async () => {
    await startAs('13800000011');
    // The flow goes by this flag of the user and not by the role in a course. It has to be set
    // before loading.
    dispatch(AuthActions.setUser({ isRealStudent: true } as User));
    load();
    await waitUntil(() => waiting().unFinish.length);
    expect(shown(waiting().unFinish)[0]).toEqual(['第一次作业', 1]);
    // The list of papers to mark isn't even requested for a student, instead of being loaded and
    // thrown away.
    expect(await school.requests('un_check')).toEqual([]);
  });

  test('stay as they are when the server refuses or does not answer', async () => {
    await startAs('13800000001');
    load();
    await waitUntil(() => waiting().unCheck.length);
    const before = waiting();

    await school.fail('un_check', { body: { success: false, code: 50043, message: '' } });
    load();
    // After a refusal the flow stores a new object with the old lists in it. The changed identity
    // shows that the answer was handled, and the next line that the content is the same.
    await waitUntil(() => waiting() !== before);
    expect(waiting()).toEqual(before);

    await school.fail('un_finish', { drop: true });
    load();
    // Each of the three loads sends this request once, so the third one marks the last load.
    await waitUntil(async () => (await school.requests('un_finish')).length === 3);
    // When an answer is dropped there is no change to wait for, so the test waits until nothing is
    // running any more.
    await waitForIdle();
    expect(waiting()).toEqual(before);
  });

  test('are both requested, even if one of them gets no answer', async () => {
    await startAs('13800000002');
    await school.fail('un_check', { drop: true });
    load();
    // The dropped answer belongs to the other list. This request must go out regardless of it.
    await waitUntil(async () => (await school.requests('un_finish')).length);
  });
});

describe('publishing', () => {
  // Settings that all kinds of tasks share. Each test adds the fields of its kind, and some
  // override single ones.
  const common = {
    group_id,
    ...times,
    assign_to_ids: group_id,
    assign_to_type: 3,
    finish_type: 1,
    course_type: 2,
    notice: 2,
  };
  // Watching takes a list of nodes, while discussions and surveys name a single one.
  const watch = { task_type: 1, activity_node_ids: ['math-plan'], is_allow_after_submitted: false };
  const talk = { task_type: 6, activity_node_id: 'math-discussion', discussion_channel_type: 0 };
  const marked = { mark_mode: 1, mark_count: 1, mark_end_time: tomorrow };
  const questions = { activity_node_id: 'math-quiz', push_paper: {}, is_allow_after_submitted: false, ...marked };

  test.each<[string, Partial<TaskSettings>, string]>([
    ['watch', watch, 'math-plan'],
    ['discussion', talk, 'math-discussion'],
    ['survey', { task_type: 2, ...questions }, 'math-quiz'],
  ])('sends a %s task to its own service', async (service, task, node_id) => {
    await openAs('13800000001', 3);
    // The flag isPublished is meant for the app alone: it picks the toast, and must not reach the
    // server, as checked below.
    dispatch(HomeActions.publishTasks({ data: { ...common, ...task, isPublished: false } }));
    await waitForToast('发布成功!');
    const [request] = await school.requests(`task/publish/${service}`);
    // No live class is open in this test, so the task is marked as not belonging to one.
    expect(request?.body).toMatchObject({ is_course_task: '0' });
    expect(request?.body).not.toHaveProperty('isPublished');
    expect(await keptTask(node_id)).toMatchObject({ task_type: task.task_type, end_time: tomorrow });
  });

  test('from a live class belongs to it, and makes its students load what is playing again', async () => {
    await openAs('13800000001', 3);
    dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 1 }));
    // Publishing has to wait for this: without a playing node the flow would announce nothing, and
    // the request expected below would never come.
    const { course_id } = await waitUntil(({ im }) => im.playCourseware.node_id && im.playCourseware);
    dispatch(HomeActions.publishTasks({ data: { ...common, ...watch }, inClass: true }));
    // The repeated announcement is sent after the task was published, so its request is waited
    // for.
    await waitUntil(async () => (await school.requests('course/playCourseware')).length);
    const [request] = await school.requests('task/publish/watch');
    // The id expected here is read from the playing courseware, whereas the flow takes it from the
    // live class. Both have to agree.
    expect(request?.body).toMatchObject({ is_course_task: '1', course_id });
  });

  test.each([
    ['closes the settings', true, 'Home'],
    ['leaves the settings open where that is wanted', false, 'courseCommonTaskSetting'],
  ])('%s', async (_, needBack, showing) => {
    await startAs('13800000001');
    await openApp();
    // The settings are opened only once the home page shows, so that there is a page to return to.
    await waitUntil(() => getRouter().name === 'Home');
    push('courseCommonTaskSetting', { item: { id: 'math-plan' } as ResourceNode });
    await waitUntil(() => getRouter().name === 'courseCommonTaskSetting');
    dispatch(HomeActions.publishTasks({ data: { ...common, ...watch }, needBack }));
    await waitForToast('发布成功!');
    // With needBack set to false the settings page must still be showing after the toast.
    await waitUntil(() => getRouter().name === showing);
  });

  // The last column overrides the valid settings. In the second case it is empty, so only the user
  // differs: a student tries to publish.
  test.each<[string, string, string, Partial<TaskSettings>]>([
    ['the resource is gone', '13800000001', '资源已不存在，请刷新后操作', { activity_node_ids: ['no-such-node'] }],
    ['the user has no permission', '13800000011', '没有权限。', {}],
  ])('shows a toast when %s', async (_, phone, text, task) => {
    await startAs(phone);
    dispatch(HomeActions.publishTasks({ data: { ...common, ...watch, ...task } }));
    await waitForToast(text);
  });
});

describe('a published task', () => {
  // Settings of a paper are changed by its node and task type, unlike those of the film below,
  // which are found by the id of the task.
  const paper = (node_id: string) => ({ group_id, node_task_type: { node_id, task_type: 2 } });
  const marks = { mark_mode: 4, mark_end_time: tomorrow };
  const toOne = { assign_to_ids: ['1004'], assign_to_type: 1, finish_type: 1 };
  const film = { group_id, task_id: 'task-math-film', ...times };
  const changed = '修改成功!';

  // The columns are the case, the node, what the school must hold afterwards, the action and the
  // toast. The last case asks for a mark_count of 5 instead of 1: the new end of marking is saved
  // all the same, but the toast reports that the papers could not be distributed.
  test.each<[string, string, Partial<Task>, { type: string }, string]>([
    ['time', 'math-film', { end_time: tomorrow }, HomeActions.updatePublishTime({ data: film }), changed],
    ['other settings', 'math-film', { end_time: tomorrow }, HomeActions.updateTasks({ data: film }), changed],
    [
      'settings',
      'math-homework',
      { end_time: tomorrow },
      HomeActions.updatePublishRecordBasic({ data: { ...paper('math-homework'), ...times } }),
      changed,
    ],
    [
      'receivers',
      'math-homework',
      { assign_to_type: 1 },
      HomeActions.updatePublishRecordAssign({ data: { ...paper('math-homework'), ...toOne } }),
      changed,
    ],
    [
      'marking',
      'math-peer',
      { mark_end_time: tomorrow },
      HomeActions.updateMark({ data: { ...paper('math-peer'), ...marks, mark_count: 1 } }),
      changed,
    ],
    [
      'marking, with too few papers for it',
      'math-peer',
      { mark_end_time: tomorrow },
      HomeActions.updateMark({ data: { ...paper('math-peer'), ...marks, mark_count: 5 } }),
      '重新分配批阅方案失败',
    ],
  ])('changes its %s', async (_, node_id, expected, change, text) => {
    // No course is opened here, as the actions carry the group themselves.
    await startAs('13800000001');
    dispatch(change);
    await waitForToast(text);
    expect(await keptTask(node_id)).toMatchObject(expected);
  });

  // The wording depends on the type of the task: a paper ends the answering, a discussion ends the
  // task.
  test.each([
    ['math-homework', 2, '结束答题成功'],
    ['math-debate', 6, '结束任务成功'],
  ])('ends early: %s', async (node_id, task_type, text) => {
    await startAs('13800000001');
    dispatch(HomeActions.fastEndTask({ group_id, node_id, task_id: `task-${node_id}`, task_type }));
    await waitForToast(text);
    // Ending early moves the end of the task to the present, so it can't be later than the moment
    // of this check.
    expect(Date.parse((await keptTask(node_id))?.end_time ?? '')).toBeLessThanOrEqual(Date.now());
  });

  test('is withdrawn, and the page that shows it reloads', async () => {
    await startAs('13800000001');
    const postMessage = jest.fn();
    // Stands in for the web view that shows the page, so that messages to it can be inspected.
    session.webview = { postMessage };
    dispatch(HomeActions.cancelTasks({ group_id, activity_node_ids: 'math-homework' }));
    await waitForToast('取消发布成功!');
    // The page gets a JSON string, so it is parsed before comparing. The refresh has to be the
    // first message sent.
    expect(JSON.parse(postMessage.mock.calls[0][0])).toEqual({ type: 'custom', data: { type: 'refresh', data: {} } });
    expect(await keptTask('math-homework')).toBeUndefined();
  });

  test('is finished by a student', async () => {
    await openAs('13800000011', 1);
    // Waits for the flow to finish, so the store can be read on the next line without polling.
    await dispatchAsync(HomeActions.finishTask({ group_id, node_id: 'math-film', task_id: 'task-math-film' }));
    const held = readState(({ home }) => home.taskNotices.find(({ node_id }) => node_id === 'math-film'));
    // The task held in the store changes without being loaded again. The line after it checks that
    // the school has saved the same.
    expect(held?.finish).toBe(2);
    expect(await keptTask('math-film')).toMatchObject({ finish: 2 });
  });
});
