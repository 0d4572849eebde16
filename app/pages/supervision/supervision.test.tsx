/*
 * Drives the supervision screens in the running app against a simulated school, whose answers the
 * tests change, delay or make fail. Each test enters through openSpace, then either taps its way
 * to a page or sets the course in the store and pushes the route directly. The results are read
 * from the screen, the store, the session and the requests that the school has received. Failures
 * and delays have to be registered before the step that sends the request concerned.
 */
import { HomeActions } from '#/actions';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import {
  openApp,
  openScreenNames,
  pullToRefresh,
  startAs,
  waitForIdle,
  waitForToast,
  waitUntil,
} from '../../../test/app';
import { school } from '../../../test/school';

const SUPERVISOR = '13800000021';
const math = { siteId: 'site-math', siteName: '高等数学', teacherName: '王老师' };

/**
 * Signs in as the supervisor and selects the supervision space of school 1. The space is
 * dispatched only once the store has a user id, so that the selection comes after the login and
 * not in the middle of it.
 */
async function openSpace() {
  await startAs(SUPERVISOR);
  const { screen, user, press } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  dispatch(HomeActions.setSelectSpace({ type: 'supervision', title: '督导空间', schoolId: '1' }));
  return { screen, user, press };
}

// One form goes through four submissions: incomplete, refused by the server, cut off by the
// network, and accepted. The ratings are entered once, so the last submission succeeds only if the
// form has kept them through both failures.
test('a supervisor opens a course and gives feedback, which is stored once; it moves to 已督导', async () => {
  const { screen, user, press } = await openSpace();
  // The first count is left open, but the second is exact: it has to grow from 2 to 3 by the end
  // of the test.
  await screen.findByRole('tab', { name: /^未督导（\d+）$/ });
  await screen.findByRole('tab', { name: '已督导（2）' });
  await press('线性代数 课程建设情况');
  await screen.findByText('课程空间建设情况');
  await press('去督导课程');
  await waitUntil(() => openScreenNames() === 'root,courseSupervisionDetail');
  // Waiting for the token here gives the check at the end its meaning: there it must be null
  // because it was cleared, not because it never came.
  await waitUntil(() => session.access_group_token);
  expect(screen.queryByRole('button', { name: '新增' })).toBeNull();

  await user.press(await screen.findByText('督导意见'));
  await screen.findByText('暂无数据');
  await press('添加督导意见');
  await screen.findByText('教学目标明确，符合课程标准');
  await press('提交反馈');
  await waitForToast('请完成必填项再提交');
  const criteria = [
    '教学目标明确，符合课程标准',
    '重点突出，难点讲解透彻',
    '善于启发，师生互动充分',
    '板书与课件清晰，运用得当',
  ];
  // Pressing a criterion brings up its radio buttons, so the two presses have to alternate for
  // each of the four.
  for (const name of criteria) {
    await press(name);
    await user.press(await screen.findByRole('radio', { name: '良好' }));
  }
  // The failure is carried in the body, as code 500 with a message, and the toast must show that
  // message.
  await school.fail('supervisor/course/supervisorResult', { body: { code: 500, msg: '系统繁忙' } });
  await press('提交反馈');
  await waitForToast('系统繁忙');
  // A refusal must leave the form open, or the supervisor would lose the ratings.
  expect(openScreenNames()).toContain('courseSuperIdeaDetail');
  await school.fail('supervisor/course/supervisorResult', { drop: true });
  await press('提交反馈');
  await waitForToast('网络请求失败，请检查网络！');
  // Lets the dropped request settle completely before the next attempt.
  await waitForIdle();
  await press('提交反馈');
  await waitForToast('添加成功');
  // Exactly one entry may match. A second one would mean that an attempt reported as failed had
  // been stored as well.
  expect(await screen.findAllByRole('button', { name: /^周督导 老师 .+ 督导意见$/ })).toHaveLength(1);

  pop(2);
  await screen.findByRole('tab', { name: '已督导（3）' });
  // Leaving the course must clear the token and the course data in the store, so that nothing of
  // it carries over to the next course.
  expect(session.access_group_token).toBeNull();
  expect(readState(({ home }) => [home.course, home.courseResources, home.courseMembers])).toEqual([{}, [], []]);
});

test('a null response shows as an empty list of courses', async () => {
  // Code 200 makes this a successful answer although its result is null, so the page has to show
  // the empty state and not an error.
  await school.fail('getSupervisorSiteLive', { body: { code: 200, result: null }, times: 2 });
  const { screen } = await openSpace();
  await screen.findByRole('tab', { name: '未督导（0）' });
  await screen.findByText('暂无数据');
});

test('after switching to another school, the courses of the first one disappear even if loading fails', async () => {
  const { screen } = await openSpace();
  // The course must have been visible first; otherwise its absence at the end would prove nothing.
  await screen.findByRole('button', { name: '线性代数' });
  // Registered before the switch, because selecting school 3 is what triggers the loading that has
  // to fail.
  await school.fail('getSupervisorSiteLive', { drop: true, times: 4 });
  dispatch(HomeActions.setSelectSpace({ type: 'supervision', title: '督导空间', schoolId: '3' }));
  await screen.findByText('加载失败');
  expect(screen.queryByRole('button', { name: '线性代数' })).toBeNull();
});

test('feedback can be edited, and deleted after a confirmation', async () => {
  const { screen, user, press } = await openSpace();
  // Setting the course and pushing the route skips the course list, which this test is not about.
  dispatch(HomeActions.setCourse({ id: 'math', site_id: 'site-math', school_id: '1' }));
  push('courseSupervisionIdea');
  await screen.findByRole('button', { name: /^周督导 老师/ });
  // Changed after the list has loaded, so the list still holds the old text. The form shows the
  // new one only if it fetches the feedback again when it opens.
  await school.change('supervisions', 'feedback-1', { supervisorAdvice: '刚改的' });
  await press(/^周督导 老师/);
  const advice = await screen.findByPlaceholderText('请填写您的反馈意见');
  expect(advice).toHaveDisplayValue('刚改的');
  await user.clear(advice);
  // One character over the limit of 2000: the form warns and cuts the text, and the request below
  // must contain exactly 2000 characters.
  await user.paste(advice, '很'.repeat(2001));
  await waitForToast('反馈意见不能超过2000字');
  // On another device.
  await school.change('supervisions', 'feedback-1', { comprehensiveScore: '优秀' });
  // The overall rating has changed at the school while the form was open. Sending must keep 优秀,
  // since the user edited only the advice, and must not write back the value from when the form
  // was opened.
  await press('提交反馈');
  await waitForToast('修改成功');
  // Keeps only paths that end in Result; one like supervisorResult/delete would drop out.
  const sent = (await school.requests('supervisor/course/supervisorResult')).filter(({ path }) => /Result$/.test(path));
  expect(sent[0]?.body).toMatchObject({
    id: 'feedback-1',
    supervisorAdvice: '很'.repeat(2000),
    comprehensiveScore: '优秀',
  });

  await press(/^周督导 老师/);
  await press('删除');
  await screen.findByText(/^是否确定删除周督导老师.+督导意见$/);
  await press('确认');
  await waitForToast('删除成功');
  await screen.findByText('暂无数据');
});

test('feedback whose deletion ends after its form was left disappears from the list', async () => {
  const { screen, press } = await openSpace();
  dispatch(HomeActions.setCourse({ id: 'math', site_id: 'site-math', school_id: '1' }));
  push('courseSupervisionIdea');
  await press(/^周督导 老师/);
  await press('删除');
  // Slows the deletion down before it is confirmed, so that the pop below leaves the form while
  // the request is still running.
  await school.delay('supervisorResult/delete', 500);
  await press('确认');
  pop();
  await waitForToast('删除成功');
  // The list is in front when the deletion ends, and must drop the entry without being opened
  // again.
  await screen.findByText('暂无数据');
});

test('without criteria no feedback can be sent; if they fail to load, they can be retried', async () => {
  const { screen, user } = await openSpace();
  dispatch(HomeActions.setCourse({ id: 'english', site_id: 'site-english', school_id: '3' }));
  // Makes the first loading fail. The retry then gets an answer without criteria, so the test
  // covers both states in which the submit button must be missing.
  await school.fail('getSupervisorTemplateSystemBySiteId', { drop: true, times: 2 });
  push('courseSuperIdeaDetail', { type: 'add' });
  await screen.findByText('加载失败');
  expect(screen.queryByRole('button', { name: '提交反馈' })).toBeNull();
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('管理端未配置相应模板暂时无法进行督导');
  expect(screen.queryByRole('button', { name: '提交反馈' })).toBeNull();
});

test('an access token that arrives after the course was closed is dropped', async () => {
  await openSpace();
  await school.delay('access/authorization', 300);
  push('courseSupervisionDetail', { item: math });
  // The request must have been sent before the page closes, or no token would be on its way.
  await waitUntil(async () => (await school.requests('access/authorization')).length);
  pop();
  await waitUntil(({ home }) => home.course.id === undefined);
  // Gives the delayed answer time to arrive. Without this wait the checks below could pass before
  // the token had a chance to be stored.
  await waitForIdle();
  expect(session.access_group_token).toBeNull();
  expect(readState(({ home }) => home.course)).toEqual({});
});

test('a live class that has started meanwhile can be entered after a pull to refresh', async () => {
  const { screen, user } = await openSpace();
  // Together with the empty answer for the open class, this makes the course look as if no lesson
  // were running when the page loads.
  const resting = { group_id: 'math', site_name: '高等数学', status: null };
  await school.fail('group/site_id', { body: { success: true, data: resting } });
  await school.fail('getOpenCourse', { body: { success: true, data: null } });
  push('courseSupervisionDetail', { item: math });
  await user.press(await screen.findByRole('button', { name: '第一章 函数与极限' }));
  await waitUntil(() => openScreenNames() === 'root,courseSupervisionDetail,courseSupervisionFolder');
  // Neither entering nor starting a class may be offered yet.
  expect(screen.queryByText('进入课堂')).toBeNull();
  expect(screen.queryByText('开始上课')).toBeNull();
  pullToRefresh(await screen.findByText('例题'));
  // Supervisors only watch, even in a live class that they have started themselves.
  await school.change('liveClasses', 'class-1', { creator: readState(({ auth }) => auth.user.id) });
  await user.press(await screen.findByText('进入课堂'));
  await waitUntil(() => getRouter().name === 'courseTeacherClass');
  // The class now has this user as its creator, and still it must open as a preview.
  expect(getRouter().params).toMatchObject({ isPreview: true });
});
