/*
 * Runs the student's and the teacher's appraisal pages in the whole app against a simulated
 * school. The tests change its records or make its requests fail, then check tabs, toasts and sent
 * requests. The numbers in the tab titles count the activities of a phase, so they show whether a
 * change has arrived.
 */
import type { Course } from '#/domain/records';
import { markStale } from '#/net/connectivity';
import { pop, push } from '#/session/navigation';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

/**
 * Reduced to the fields needed here, hence the cast. Each test adds the role.
 */
const math = { id: 'math', name: '高等数学', site_id: 'site-math' } as Course;

/**
 * Opens the app inside the course and returns helpers bound to its screen. The role is set on the
 * course, so it must suit the person behind the phone number.
 */
async function openAs(phone: string, role: number) {
  const { screen, user } = await openAppInCourse(phone, { ...math, role });
  // `index` picks among buttons of the same name; -1 takes the last. An index out of range presses
  // nothing, so the failure only shows in the next expectation.
  const press = async (name: string | RegExp, index = 0) => {
    const found = (await screen.findAllByRole('button', { name })).at(index);
    if (found) await user.press(found);
  };
  const openTab = async (name: string) => user.press(await screen.findByRole('tab', { name }));
  return { screen, user, press, openTab };
}

// Goes through both lists and compares the refusals with the one case that opens a page.
test('a student can only join activities that are running, and only read results that are public', async () => {
  const { screen, press, openTab } = await openAs('13800000011', 1);
  push('courseStudentAppraise', {});
  await screen.findByText('第一次作业互评');
  expect(screen.queryByRole('button', { name: '评价设置' })).toBeNull();
  await openTab('未开始(1)');
  await press('参与评价');
  await waitForToast('活动暂未开始，不支持进入评价');
  await openTab('已结束(2)');
  await press('查看评价', 1);
  await waitForToast('未参与评价，无法查看评价结果');

  // The chosen tab stays when an activity begins, but not in another list.
  await school.change('appraisals', 'appraise-project', { start_time: '2020-01-01 00:00:00' });
  // Makes the page load again now, where it would otherwise wait for its next poll.
  markStale();
  await screen.findByRole('tab', { name: '进行中(2)' });
  // The activity went from upcoming to running, so that tab now counts 2. The set of ids is the
  // same, and the chosen tab stays.
  await screen.findByRole('tab', { name: '已结束(2)', selected: true });
  // Moving the activity to another course removes its id from the list, which resets the tab to
  // the running phase, now with 1 activity.
  await school.change('appraisals', 'appraise-project', { group_id: 'data' });
  markStale();
  await screen.findByRole('tab', { name: '进行中(1)', selected: true });

  await openTab('评价我的');
  await screen.findByText('第一次作业互评');
  await press('查看详情');
  await waitForToast('活动还未结束，不支持查看评价结果');
  await openTab('已结束(2)');
  await press('查看详情', 1);
  await waitForToast('教师未公开评价结果');
  // The first of the two ended activities has public results, unlike the second one above, so this
  // press opens the web page.
  await press('查看详情');
  await waitUntil(() => openScreenNames() === 'root,courseStudentAppraise,localWeb');
  // The web view is recognised by having both of these props.
  const views = screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
  const place = 'group_id=math&activity_id=ended&player_id=1004&school_code=demo';
  expect(JSON.stringify(views[0]?.props.source)).toContain(`#/appraisePlayerDetail?${place}`);
});

test('a message opens the tab with its activity; a failed request does not report it as deleted', async () => {
  const { screen } = await openAs('13800000011', 1);
  const opened = { group_id: 'math', fromMessage: true };
  await school.fail('queryEvaJudgedByMe', { drop: true, times: 2 });
  push('courseStudentAppraise', { ...opened, activity_id: 'ended' });
  await screen.findByText('加载失败');
  await screen.findByRole('tab', { name: '进行中(--)' });
  await waitForIdle();
  // While nothing has loaded, the list is undefined and not empty. Treating it as empty would
  // report the activity as deleted.
  expect(await waitUntil(({ home }) => home.remindSetting)).not.toMatchObject({ content: '评价活动已被撤销或删除' });
  pop();
  push('courseStudentAppraise', { ...opened, activity_id: 'ended' });
  await screen.findByText('小组互评');
  // This activity is not in the student's list, so here the successful load does lead to the
  // toast.
  push('courseStudentAppraise', { ...opened, activity_id: 'appraise-draft' });
  await waitForToast('评价活动已被撤销或删除');
});

test('a teacher can end, change, revoke and delete activities', async () => {
  const { screen, user, press, openTab } = await openAs('13800000001', 3);
  push('courseTeacherAppraise', {});
  await screen.findByText('应参评人数：2人 | 已提交人数：0人');
  await press('发起评价');
  await waitForToast('移动端暂未开放发起评价功能，请去web端查看。');

  // The dropped request must leave the activity running: the tab still counts 1, and the same
  // steps succeed afterwards.
  await school.fail('evaluation/end', { drop: true });
  await press('立即截止');
  // The confirmation has a button of the same name as the link in the list, and it comes last.
  await press('立即截止', -1);
  await waitForToast('网络请求失败，请检查网络！');
  await screen.findByRole('tab', { name: '进行中(1)' });
  await press('立即截止');
  await press('立即截止', -1);
  await waitForToast('立即截止评价活动成功');
  await screen.findByText('暂无评价活动');

  await openTab('未开始(1)');
  await press('评价设置');
  await press(/修改评价设置/);
  const name = await screen.findByPlaceholderText('请输入评价活动名称');
  await user.clear(name);
  await press('确定');
  // The form is still open after the refusal, so the same input can be filled in next.
  await waitForToast('评价活动名称不能为空');
  await user.paste(name, '项目互评');
  // A colleague changes another one of the settings meanwhile.
  await school.change('appraisals', 'appraise-project', { score_type: 1 });
  await press('确定');
  await waitForToast('修改设置成功');
  const [changed] = await school.requests('evaluation/updatePublish');
  // The form was opened before the colleague's change, yet the request carries the new
  // `score_type` beside the new name. Sending the whole form would have restored the old value.
  expect(changed?.body).toMatchObject({ name: '项目互评', score_type: 1 });
  await screen.findByText('项目互评');

  await press('评价设置');
  await press('撤销评价');
  await press('确定');
  await waitForToast('撤销评价活动成功');
  // Counts the activity just revoked and one that was there before. Deleting it brings the number
  // back to 1.
  await openTab('已撤销(2)');
  await press('评价设置');
  await press('删除评价');
  await screen.findByText('是否确定删除项目互评？');
  await press('确定');
  await waitForToast('删除评价活动成功');
  await screen.findByRole('tab', { name: '已撤销(1)' });
});

test('if an activity can not be started because it has started already, the list reloads', async () => {
  const { screen, press, openTab } = await openAs('13800000001', 3);
  push('courseTeacherAppraise', {});
  await openTab('未开始(1)');
  // Changes the record without reloading the page, which therefore still offers to start the
  // activity.
  await school.change('appraisals', 'appraise-project', { start_time: '2020-01-01 00:00:00' });
  await press('立即开始');
  await screen.findByText('请注意：');
  await press('立即开始', -1);
  // The tab counts 2 although nothing here marks the data as stale, so the attempt to start must
  // itself have caused the reload.
  await screen.findByRole('tab', { name: '进行中(2)' });
});

// Covers the view that replaces the tabs while there is no list, including its button to load
// again.
test('a list that fails to load shows an error and can be retried', async () => {
  const { screen, press } = await openAs('13800000021', 5);
  await school.fail('queryEvaActivities', { drop: true, times: 2 });
  push('courseTeacherAppraise', {});
  await screen.findByText('加载失败');
  await press(/重新加载/);
  await screen.findByText('第一次作业互评');
});
