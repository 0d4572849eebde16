/*
 * Runs the settings pages in the whole app against a simulated school. A helper logs in, loads the
 * course into the state and opens a page; the test then presses what a teacher would press, and
 * checks the screen, the open route and the request bodies the school received. Through the
 * school, tests also delay, refuse or lose answers, and change data behind the app's back as
 * another teacher would. Such changes must come after the page has opened, or the form would start
 * from them.
 */
import { fireEvent, userEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import type { ResourceNode } from '#/domain/records';
import { defaultsFor, newSettings } from '#/domain/taskSettings';
import { TaskType } from '#/domain/tasks';
import { nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { getRouter, goBack, pop, push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

type Setting = 'courseCommonTaskSetting' | 'courseQuesTaskSetting' | 'courseQuesTaskMoreSetting';
type MoocSetting = 'courseMoocCommonTaskSetting' | 'courseMoocQuesTaskSetting';
const group_id = 'math';
/**
 * Reads the state on each call, so after publishing it returns the node with its task. The cast
 * hides that an unknown id gives undefined.
 */
const node = (id: string) => readState(({ home }) => nodeOf(home.courseResources, id)) as ResourceNode;

/** A teacher opens the settings of a resource from the mathematics course. */
async function openSetting(route: Setting, id: string, params: Partial<Routes[Setting]> = {}) {
  const opened = await openAppInCourse('13800000001', { id: group_id, role: 3 });
  dispatch(HomeActions.getGroupResources({ group_id }));
  dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
  dispatch(HomeActions.getGroupMembers({ group_id }));
  await waitUntil(({ home }) => home.courseResources.length && home.courseMembers.length);
  // Each scheme has its own list of groups, so with three schemes this waits for three lists.
  await waitUntil(
    ({ home }) => home.subgroupSchemaList.length && home.subgroupList.length === home.subgroupSchemaList.length,
  );
  // Lies beneath the settings, so that a page that closes leads back to the course; many tests
  // wait for exactly that.
  push('course');
  push(route, { item: node(id), ...params });
  return waitForSettings(opened);
}
/** The same for the MOOC course, which needs no members and groups. */
async function openMoocSetting(route: MoocSetting, id: string) {
  const opened = await openAppInCourse('13800000001', { id: 'mooc', role: 3, course_property: '2' });
  dispatch(HomeActions.getGroupResources({ group_id: 'mooc' }));
  await waitUntil(({ home }) => home.courseResources.length);
  push('course');
  push(route, { item: node(id) });
  return waitForSettings(opened);
}
async function waitForSettings({ screen, user, press }: Awaited<ReturnType<typeof openAppInCourse>>) {
  // This row is also there when a published task fails to load, so a test that needs the settings
  // themselves has to wait for another row.
  await screen.findByText('任务分配');
  const choose = async (row: string, value: string) => {
    // Matches only the start, so a test needn't know which value the row shows after its title.
    await press(new RegExp(`^${row}`));
    await user.press(await screen.findByRole('radio', { name: value }));
  };
  // Toggles: on a box that is already checked, it takes the choice away.
  const tick = async (name: string) => user.press(await screen.findByRole('checkbox', { name }));
  return { screen, press, choose, tick };
}
/** Publishes a task for these students, and opens its settings. */
async function openTaskOf(...names: string[]) {
  const opened = await openSetting('courseCommonTaskSetting', 'math-plan');
  await opened.choose('任务分配', '个人');
  for (const name of names) await opened.tick(name);
  await opened.press('确定');
  // The page gets the node as a parameter, so it may be opened only once the node in the state has
  // its task.
  await waitUntil(() => node('math-plan').task_id);
  push('courseCommonTaskSetting', { item: node('math-plan') });
  // The checked box shows that the saved assignment has loaded, not just the page.
  await opened.screen.findByRole('checkbox', { name: names.at(-1), checked: true });
  return opened;
}
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);

test('double tap on 确定 publishes a test once, and the page can not be left meanwhile', async () => {
  const { press, choose } = await openSetting('courseQuesTaskSetting', 'math-quiz');
  await choose('任务类型', '测验');
  // Keeps the first request open for half a second, so that the second tap and the attempt to
  // leave fall into that time.
  await school.delay('task/publish/survey', 500);
  await press('确定');
  await press('确定');
  goBack();
  expect(getRouter().name).toBe('courseQuesTaskSetting');
  await waitForToast('发布成功!');
  await waitUntil(() => getRouter().name === 'course');
  // A test ends by default at the last millisecond of the next day in local time: opened on 5 May,
  // it ends on 6 May at 23:59:59.999. toISOString then gives the same moment in UTC.
  const end = new Date();
  end.setDate(end.getDate() + 1);
  end.setHours(23, 59, 59, 999);
  // The list has one element, so this also fails if the second tap sent a request.
  expect(await sent('task/publish/survey')).toEqual([
    expect.objectContaining({ task_type: 4, end_time: end.toISOString(), assign_to_ids: group_id }),
  ]);
});

test('settings are kept between the quick and the advanced page; the latter can assign single students', async () => {
  const { screen, press, choose, tick } = await openSetting('courseQuesTaskSetting', 'math-quiz');
  await choose('任务类型', '问卷');
  await press(/高级设置/);
  await screen.findByText('评阅方式');
  await choose('答题限时', '是');
  // 120 is the time limit the form starts with; the field is found by it.
  await fireEvent.changeText(await screen.findByDisplayValue('120'), '45');
  await choose('任务分配', '个人');
  // Nobody is ticked yet, so this press must end in a message and not in a request.
  await press('确定');
  await waitForToast('任务分配给个人时，成员不能为空!');
  await tick('全部');
  // To the quick page and back: the type, the time limit and the ticked students must all survive
  // both changes.
  await press('快捷设置');
  await screen.findByText('高级设置');
  await press(/高级设置/);
  await press('确定');
  await waitForToast('发布成功!');
  const students = readState(({ home }) => home.courseMembers.filter(({ role }) => role === 1));
  expect(await sent('task/publish/survey')).toEqual([
    expect.objectContaining({
      task_type: 5,
      assign_to_type: 1,
      assign_to_ids: students.map(({ user_id }) => user_id).join(),
      push_paper: expect.objectContaining({ is_limit_time: 2, limit_time: 45, repetition_num: 1 }),
    }),
  ]);
  // Neither of the two settings pages may remain open after publishing.
  expect(openScreenNames()).toBe('root,course');
});

test('an exercise runs for five minutes, however long its form was open', async () => {
  // Opened six minutes ago, the exercise with its original times would be over already. For a form
  // opened at 10:00 and sent at 10:06, the start has to be later than 10:05, and the end exactly
  // five minutes after the start.
  const opened = Date.now() - 6 * 60_000;
  const state = { ...newSettings(7, opened), ...defaultsFor(TaskType.practice, opened) };
  const { press } = await openSetting('courseQuesTaskSetting', 'math-quiz', { state });
  await press('确定');
  await waitForToast('发布成功!');
  const [task] = (await sent('task/publish/survey')) as { start_time: string; end_time: string }[];
  expect(Date.parse(task?.start_time ?? '')).toBeGreaterThan(opened + 5 * 60_000);
  expect(Date.parse(task?.end_time ?? '') - Date.parse(task?.start_time ?? '')).toBe(5 * 60_000);
});

test('going back asks first if choices were made, also on the other page', async () => {
  const { screen, press, choose, tick } = await openSetting('courseQuesTaskSetting', 'math-quiz');
  await choose('允许补交', '是');
  await press(/高级设置/);
  await screen.findByText('评阅方式');
  // The choice was made on the quick page, but leaving from the advanced one has to ask as well.
  await press('返回');
  await press('继续填写');
  await choose('允许补交', '否');
  await choose('任务分配', '个人');
  await tick('陈小明');
  // With 全体 chosen again, the student ticked under 个人 must no longer count as a change, so going
  // back asks nothing.
  await choose('任务分配', '全体');
  await press('返回');
  await waitUntil(() => getRouter().name === 'course');
});

test('a task from a live class is assigned to the classes that take part', async () => {
  // No assignment is chosen in the form; it has to come from the class_ids of the route.
  const { press } = await openSetting('courseCommonTaskSetting', 'math-plan', { inClass: true, class_ids: ['math-1'] });
  await press('确定');
  await waitForToast('发布成功!');
  expect(await sent('task/publish/watch')).toEqual([
    expect.objectContaining({ assign_to_type: 2, assign_to_ids: 'math-1', activity_node_ids: ['math-plan'] }),
  ]);
});

test('the sections of a published question set are saved separately, and again after a refusal', async () => {
  const { screen, press, choose, tick } = await openSetting('courseQuesTaskMoreSetting', 'math-project');
  await screen.findByText('评阅方式');
  expect(screen.queryByRole('button', { name: '保存' })).toBeNull();
  await choose('允许补交', '是');
  // Ending is not offered while this section has an unsaved change; the button returns after
  // saving.
  expect(screen.queryByRole('button', { name: '结束答题' })).toBeNull();
  await school.fail('updatePublishRecordBasic', { body: { success: false, code: 50043, message: '' } });
  await press('保存');
  // The refused request has to be finished, or the second press could count as a double tap.
  await waitForIdle();
  await press('保存');
  await waitForToast('修改成功!');
  await screen.findByRole('button', { name: '结束答题' });
  expect(screen.queryByRole('button', { name: '保存' })).toBeNull();

  // The group already has the task, so this removes it, and only the other assignment is left to
  // send.
  await tick('第01组');
  await press('保存');
  await screen.findByText('部分已经发布过任务的对象被取消，将在确认修改后撤销对其发布的本任务。');
  expect(await sent('updatePublishRecordAssign')).toEqual([]);
  await press('确认');
  // Waits for the request itself, since the success toast has already appeared for the first
  // section.
  await waitUntil(async () => (await sent('updatePublishRecordAssign')).length);
  expect(await sent('updatePublishRecordAssign')).toEqual([
    expect.objectContaining({ assign_to_type: 2, finish_type: 2, assign_to_ids: ['assigned-2'] }),
  ]);
  // Saving a section leaves the page open, unlike submitting the form of a common task.
  expect(getRouter().name).toBe('courseQuesTaskMoreSetting');
});

test('changing the way of marking needs a confirmation; cancelling restores the old one', async () => {
  const { screen, press, choose } = await openSetting('courseQuesTaskMoreSetting', 'math-homework');
  await choose('评阅方式', '学生互评');
  await screen.findByText('互评份数:');
  await press('保存');
  await screen.findByText(/^修改教师批阅的方式，会删除之前的批改记录/);
  await press('取消');
  // The text has to match as a whole: the page shows 常规批阅 here, while the option is called 教师常规批阅.
  await screen.findByText('常规批阅');
  expect(await sent('task/paper/updateMark')).toEqual([]);
});

test('saving a section does not send an unsaved type from another one', async () => {
  const { screen, press, choose } = await openSetting('courseQuesTaskMoreSetting', 'math-homework');
  await choose('评阅方式', '教师多人批阅');
  await choose('任务类型', '测验');
  // Two changed sections mean two buttons; the second one belongs to the marking.
  const [, saveMarks] = await screen.findAllByRole('button', { name: '保存' });
  await userEvent.press(saveMarks as never);
  await press('确认');
  await waitForToast('修改成功!');
  // The type is still 2, the published 作业, although the form shows 测验, which would be 4.
  expect(await sent('task/paper/updateMark')).toMatchObject([{ mark_mode: 2, node_task_type: { task_type: 2 } }]);
});

test('if the settings of a task fail to load, it can not be changed; after a retry, it can be revoked', async () => {
  const refusal = { success: false, code: 50001, message: '' };
  // Two refusals make up one failed load: queryPublished asks for the details again if the first
  // answer was no success. The retry on the page then gets a real answer.
  await school.fail('group/task/queryTaskDetails', { body: refusal, times: 2 });
  const { screen, press } = await openSetting('courseCommonTaskSetting', 'math-film');
  await screen.findByText('加载失败');
  expect(screen.queryByRole('button', { name: '确定' })).toBeNull();
  await press(/重新加载/);
  await screen.findByText('允许补交');
  await press('全部撤回');
  await press('是');
  await waitForToast('取消发布成功!');
  await waitUntil(() => getRouter().name === 'course');
});

test.each([
  ['courseCommonTaskSetting', 'math-debate', '结束讨论', '结束任务', undefined],
  ['courseQuesTaskMoreSetting', 'math-homework', '结束答题', '仅结束答题', undefined],
  ['courseQuesTaskMoreSetting', 'math-homework', '结束答题', '结束答题并公布批改', true],
] as const)('%s ends %s early: %s, %s', async (route, id, end, choice, is_changed) => {
  // A publication time far in the future makes askToEndQuestions offer both ways to end the
  // homework. The discussion is another task and isn't affected.
  const push_paper = { repetition_num: 1, answer_visible: 3, answer_visible_time: '2099-01-01T00:00:00.000Z' };
  await school.change('tasks', 'task-math-homework', { push_paper });
  const { press } = await openSetting(route, id);
  await press(end);
  await press(choice);
  await waitUntil(() => getRouter().name === 'course');
  // toEqual treats an undefined is_changed like a missing one, so the first two cases accept
  // either.
  expect(await sent('task/end')).toEqual([{ group_id, node_id: id, task_id: `task-${id}`, is_changed }]);
});

test('in a MOOC, a question set can only be published if it has questions', async () => {
  const { screen, press } = await openMoocSetting('courseMoocQuesTaskSetting', 'mooc-draft');
  await press('确定');
  await waitForToast('该作业/测练中尚未添加题目，不可发布');
  expect(await sent('task/publish/survey')).toEqual([]);
  pop();
  // The second page has the same texts, so the first has to be gone before they are looked for.
  await waitUntil(() => !screen.queryByText('评阅方式'));
  await school.fail('survey/queryPaper', { drop: true });
  push('courseMoocQuesTaskSetting', { item: node('mooc-quiz') });
  await screen.findByText('加载失败');
  // Without the paper it is unknown whether there are questions, so publishing isn't offered.
  expect(screen.queryByText('确定')).toBeNull();
  await press(/重新加载/);
  await press('确定');
  await waitForToast('发布成功!');
  await waitUntil(() => getRouter().name === 'course');
});

test('the sections of a published MOOC question set are saved separately, once the paper has loaded', async () => {
  // Set before the page opens, so that its first load of the paper fails and the retry succeeds.
  await school.fail('survey/queryPaper', { drop: true });
  const { screen, press, choose } = await openMoocSetting('courseMoocQuesTaskSetting', 'mooc-homework');
  await press(/重新加载/);
  await screen.findByText('评阅方式');
  expect(screen.queryByRole('button', { name: '保存' })).toBeNull();
  for (const row of ['允许补交', '答题限时']) expect(screen.queryByText(row)).toBeNull();
  await choose('评阅方式', '教师多人批阅');
  // getByRole throws if nothing is found, so this line is a check: an unsaved way of marking
  // leaves the end button in place, while an unsaved 评阅结果 below hides it.
  screen.getByRole('button', { name: '结束答题' });
  await press('保存');
  await press('确认');
  await waitForToast('修改成功!');
  await choose('评阅结果', '提交后公布');
  expect(screen.queryByRole('button', { name: '结束答题' })).toBeNull();
  await press('保存');
  await waitUntil(async () => (await sent('updatePublishRecordBasic')).length);
  // The first press opens the confirmation, the later one presses the button of the same name in
  // it.
  await press('结束答题');
  await screen.findByText('结束答题后学生无法继续作答并自动提交答题，可以通过修改答题截止时间延迟结束任务。');
  await press('结束答题');
  await waitForToast('结束答题成功');
});

test('a published MOOC discussion can be changed and revoked', async () => {
  const { screen, press } = await openMoocSetting('courseMoocCommonTaskSetting', 'mooc-debate');
  await screen.findByRole('button', { name: '结束讨论' });
  expect(screen.queryByText(/^\*任务发给本课程全体人员/)).toBeNull();
  // Nothing was changed, yet submitting reports success and closes the page.
  await press('确定');
  await waitForToast('修改成功!');
  await waitUntil(() => getRouter().name === 'course');
  push('courseMoocCommonTaskSetting', { item: node('mooc-debate') });
  await screen.findByText('任务类型');
  await press('全部撤回');
  await screen.findByText(/^取消发布将视为放弃这一次的发布/);
  await press('是');
  await waitForToast('取消发布成功!');
});

test('saving keeps what other teachers have changed meanwhile, and does not publish a revoked task again', async () => {
  const { press, choose } = await openTaskOf('陈小明');
  // The open form still shows the one student chosen before. As the teacher doesn't touch the
  // assignment, the save has to send 1004,1005 from the school together with the changed 允许补交.
  await school.change('tasks', node('math-plan').task_id ?? '', { assign_to_ids: ['1004', '1005'] });
  await choose('允许补交', '是');
  await press('确定');
  await waitForToast('修改成功!');
  const published = await sent('task/publish/watch');
  expect(published.at(-1)).toMatchObject({ assign_to_ids: '1004,1005', is_allow_after_submitted: true });

  push('courseCommonTaskSetting', { item: node('math-plan') });
  await choose('允许补交', '否');
  // Goes straight to the school, so the open page still takes the task for published.
  await HomeApi.revokePublishRecord({ group_id, activity_node_ids: 'math-plan' });
  await press('确定');
  await waitForToast('任务已被撤销');
  await waitUntil(() => getRouter().name === 'course');
  // Compared with the count before the revocation, so it shows that the last press published
  // nothing.
  expect(await sent('task/publish/watch')).toHaveLength(published.length);
});

describe('while a confirmation is open', () => {
  /** Opens the confirmation to take a task away from one of the two students who have it. */
  async function openConfirmation() {
    const opened = await openTaskOf('陈小明', '林小红');
    // Takes the second student away again, which is what calls for the confirmation.
    await opened.tick('林小红');
    await opened.press('确定');
    await opened.screen.findByText(/^部分已经发布过任务的对象被取消/);
    return { ...opened, task: node('math-plan').task_id ?? '' };
  }

  test('changes by other teachers are kept', async () => {
    const { press, task } = await openConfirmation();
    await school.change('tasks', task, { is_allow_after_submitted: true });
    await press('确认');
    await waitForToast('修改成功!');
    // Both changes arrive: the removed student from this form, and 允许补交 from the other teacher. So
    // the payload can't have been fixed when the dialog opened.
    expect((await sent('task/publish/watch')).at(-1)).toMatchObject({
      assign_to_ids: '1004',
      is_allow_after_submitted: true,
    });
  });

  test('a task that another teacher revokes is not published again', async () => {
    const { press } = await openConfirmation();
    await HomeApi.revokePublishRecord({ group_id, activity_node_ids: 'math-plan' });
    await press('确认');
    await waitUntil(() => getRouter().name === 'course');
    // The one request is the publishing in openTaskOf.
    expect(await sent('task/publish/watch')).toHaveLength(1);
  });
});

// queryPublished gives undefined data in both cases, whether the node is still there without a
// task or is gone from the tree.
test.each([
  ['revoked', () => HomeApi.revokePublishRecord({ group_id, activity_node_ids: 'math-homework' })],
  ['deleted', () => HomeApi.delResource({ group_id, node_id: 'math-homework' })],
])('saving a question set that was %s says so, and closes the page', async (_, remove) => {
  const { press, choose } = await openSetting('courseQuesTaskMoreSetting', 'math-homework');
  await choose('评阅方式', '教师多人批阅');
  await remove();
  await press('保存');
  await press('确认');
  await waitForToast('任务已被撤销');
  await waitUntil(() => getRouter().name === 'course');
  expect(await sent('task/paper/updateMark')).toEqual([]);
});

test('if two teachers change the same setting, the last one wins; other changes to the section are kept', async () => {
  const { screen, press, choose } = await openSetting('courseQuesTaskMoreSetting', 'math-homework');
  await choose('评阅方式', '学生互评');
  // Both teachers change the way of marking, but only the other one changes the weight. The save
  // therefore sends 4 from this form and 30 from the school.
  await school.change('tasks', 'task-math-homework', { mark_mode: 2, un_assess_down_weight: 30 });
  await press('保存');
  await press('确认');
  await waitForToast('修改成功!');
  expect(await sent('task/paper/updateMark')).toMatchObject([{ mark_mode: 4, un_assess_down_weight: 30 }]);
  // The saved values, including the other teacher's weight, are the new starting point, so nothing
  // is left to save.
  expect(screen.queryByRole('button', { name: '保存' })).toBeNull();
});

test('publishing a resource that another teacher has just published does not replace their task', async () => {
  const { press } = await openSetting('courseCommonTaskSetting', 'math-plan');
  // Only the school knows of this; the app's state still has the resource unpublished. The check
  // at the start of publishNew has to find it.
  await school.change('resources', 'math-plan', { published: 1 });
  await press('确定');
  await waitForToast('该任务已发布，可在“修改发布”中修改');
  expect(await sent('task/publish/watch')).toEqual([]);
});

test('if the response to publishing a task is lost, it is published once, and the page closes', async () => {
  const { press } = await openSetting('courseCommonTaskSetting', 'math-plan');
  // The school carries out the request, but its answer never arrives. publishNew then finds the
  // task in its second check and reports success without sending the request again.
  await school.fail('task/publish/watch', { unheard: true });
  await press('确定');
  await waitForToast('发布成功!');
  await waitUntil(() => getRouter().name === 'course');
  expect(await sent('task/publish/watch')).toHaveLength(1);
});
