/*
 * Runs the review pages inside the whole app against a simulated school server, from the
 * reviewer's space through scoring to a teacher's application. Each test signs in, opens a page
 * through the tabs or by pushing its route, and acts on it by its visible texts and labels.
 * Results are checked on the screen, in the list of open screens and in the requests that the
 * server recorded. Failures and delays are set up on the server before the step that should meet
 * them.
 */
import { HomeActions } from '#/actions';
import { QMApi } from '#/net/api';
import { goBack, pop, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Route parameters that fit both the detail page and the scoring form. Tests of another batch
 * replace just batchId.
 */
const math = { siteId: 'site-math', batchId: 'gold-2', activityName: '校级金课' };
/**
 * The label of one score input. With " 评分描述" after it, it names the button that opens the comment
 * on the same criterion.
 */
const GOAL = '课程质量→教学设计→教学目标明确';

/**
 * Signs in as a reviewer and selects the review space, which is done only after the store has a
 * user id. The returned choose presses a tab by its name, once that tab has appeared.
 */
async function openSpace() {
  await startAs('13800000031');
  const { screen, user, press } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  dispatch(HomeActions.setSelectSpace({ type: 'review', title: '评审空间', schoolId: '1' }));
  const choose = async (name: string) => user.press(await screen.findByRole('tab', { name }));
  return { screen, user, press, choose };
}

test('a reviewer scores a course, which then moves to 已评审', async () => {
  const { screen, user, press, choose } = await openSpace();
  await screen.findByRole('tab', { name: '未评审(2)' });
  await screen.findByRole('button', { name: '高等数学 评审课程' });
  expect(screen.queryByText('大学英语')).toBeNull();

  push('reviewDetail', math);
  await screen.findByText('当前状态：专家初评');
  await press('去评审');
  await screen.findByText('当前正在以评审员身份参与*****活动专家打分');
  const goal = await screen.findByLabelText(GOAL);
  // The input limits a score to the maximum of its criterion, so 99 becomes 10.
  await user.paste(goal, '99');
  expect(goal).toHaveDisplayValue('10');
  await press(`${GOAL} 评分描述`);
  await user.paste(await screen.findByPlaceholderText('请输入评价描述'), '目标很清楚');
  await press('确认');
  // This criterion gets a comment but no score, which adds the clause about lost comments to the
  // question below.
  await press('课程质量→教学设计→内容体现前沿 评分描述');
  await user.paste(await screen.findByPlaceholderText('请输入评价描述'), '没有分数');
  await press('确认');
  // Going to the other tab and back shows that the form keeps its input.
  await choose('评分细则');
  await screen.findByText('教学实施：看课堂互动与课后反馈');
  await choose('评审课程');
  expect(await screen.findByLabelText(GOAL)).toHaveDisplayValue('10');

  // The response has code 200 but a false result. It has to count as a failure, so the form stays
  // open and can be sent again.
  await school.fail('submitScore', { body: { code: 200, result: false } });
  await press('确认');
  await screen.findByText('还有3项未评分，未评分的项不计分，已写的评分描述也不会保存，是否继续提交？');
  await press('继续提交');
  await waitForToast('提交失败');
  expect(openScreenNames()).toBe('root,reviewDetail,reviewCourse');
  await press('确认');
  await press('继续提交');
  await waitForToast('提交成功');
  await waitUntil(() => openScreenNames() === 'root,reviewDetail');
  // The first recorded request is the one that failed, so the second is checked.
  const [, sent] = await school.requests('submitScore');
  // The array has to match in length, too, which proves that the comment without a score was not
  // sent.
  expect(sent?.body).toMatchObject({
    score: 10,
    detailList: [{ contentId: 'a2', contentScore: 10, description: '目标很清楚' }],
  });

  pop();
  await choose('已评审(2)');
  await screen.findByText('高等数学');
  expect(screen.queryByText('线性代数')).toBeNull();
});

// The first round writes a comment, and the second empties it. The form must then count as
// unchanged, or goBack would meet a question and the wait for the root screen would fail.
test('after a comment was written and removed again, the form closes without a question', async () => {
  const { screen, user, press } = await openSpace();
  push('reviewCourse', math);
  for (const text of ['清楚', '']) {
    await press(`${GOAL} 评分描述`);
    const comment = await screen.findByPlaceholderText('请输入评价描述');
    await user.clear(comment);
    await user.paste(comment, text);
    await press('确认');
  }
  goBack();
  await waitUntil(() => openScreenNames() === 'root');
});

test('scores that were sent from another device meanwhile stay', async () => {
  const { screen, user, press } = await openSpace();
  push('reviewCourse', math);
  await user.paste(await screen.findByLabelText(GOAL), '8');
  // Stands for the other device: this score for a3 goes straight to the server while the form
  // holds only a score for a2.
  const detailList = [{ contentId: 'a3', contentScore: 5, description: '清楚' }];
  const elsewhere = { ...math, detailList, score: 5, systemId: 'assess-system-1', userId: '', userType: '1' };
  expect(await QMApi.getCourseAssessActivitySubmitScore(elsewhere)).toMatchObject({ data: true });
  await press('确认');
  await press('继续提交');
  await waitForToast('提交成功');
  // Index 0 is the request from the other device. The form's own request must contain both scores,
  // 8 + 5 = 13, or it would drop the one for a3.
  expect((await school.requests('submitScore'))[1]?.body).toMatchObject({
    score: 13,
    detailList: [{ contentId: 'a2', contentScore: 8 }, ...detailList],
  });
});

test('after switching to another batch, a late response for the first one is ignored', async () => {
  // Set before the space opens, because its list is requested without any further action.
  await school.delay('assessSpace/pageSite', 2000, 2);
  const { screen, user, press } = await openSpace();
  await press('金课评审 校级金课_JK02');
  await user.press(await screen.findByRole('radio', { name: '线上课程_XS01' }));
  await screen.findByText('西方艺术史');
  // Lets the delayed response arrive first; otherwise the check for its course could pass too
  // early.
  await waitForIdle();
  expect(screen.queryByText('高等数学')).toBeNull();
});

test('a batch whose review is over is listed in the history, and can not be scored', async () => {
  const { screen, press, choose } = await openSpace();
  await choose('历史评审');
  await screen.findByText('高等数学');
  expect(screen.queryByRole('button', { name: /评审课程/ })).toBeNull();
  // The page can still be opened directly for a batch that is over, so the button there has to
  // refuse on its own.
  push('reviewDetail', { ...math, batchId: 'gold-1' });
  await screen.findByText('评定等级：优质课程');
  await press('去评审');
  await waitForToast('本活动批次评审阶段已结束');
  expect(openScreenNames()).toBe('root,reviewDetail');
});

test('a list that fails to load shows an error instead of 暂无数据', async () => {
  // The number of failures is limited, so that the reload further down can succeed.
  await school.fail('assessSpace/pageSite', { drop: true, times: 4 });
  const { screen, user } = await openSpace();
  await screen.findByText('加载失败');
  expect(screen.queryByText('暂无数据')).toBeNull();
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('高等数学');
});

test('a user who is no reviewer sees that, and can not send scores', async () => {
  await startAs('13800000011');
  const { screen } = await openApp();
  push('reviewCourse', math);
  await screen.findByText('仅评审专家可以评审');
  // Neither sending nor reloading is offered, since a reload would not make the user a reviewer.
  expect(screen.queryByRole('button', { name: /确认|重新加载/ })).toBeNull();
});

test('a private course can not be reviewed, and only teachers can apply for reviews', async () => {
  const { screen } = await openSpace();
  push('courseReviewDetail', { item: { siteId: 'site-algebra', siteName: '线性代数' } });
  await waitForToast('私有课程无法评审');
  await waitUntil(() => openScreenNames() === 'root');
  // The private course is turned away before the server is asked for access.
  expect(await school.requests('access/authorization')).toEqual([]);

  push('courseReview', { item: { id: 'math', site_id: 'site-math' } });
  await screen.findByText('校级金课-第一批');
  expect(screen.queryByRole('button', { name: '去申请其他评审' })).toBeNull();
});

test('a teacher applies for a review; choosing another activity loads its own batches and levels', async () => {
  await startAs('13800000001');
  const { screen, user, press } = await openApp();
  const item = { id: 'math', site_id: 'site-math', name: '高等数学', key: '100001', role: 3 };
  dispatch(HomeActions.setCourse(item));
  push('courseReview', { item });
  // Makes the form open without its batches and levels.
  await school.fail('getAssessResult', { drop: true, times: 2 });
  await press('去申请其他评审');
  await screen.findByRole('button', { name: /加载失败，重新加载/ });
  await screen.findByRole('button', { name: '确认', busy: false });
  // With the data missing, this press only loads it again. The empty list of apply requests below
  // proves that nothing was sent.
  await press('确认');
  await waitUntil(() => screen.queryByRole('button', { name: /加载失败，重新加载/ }) === null);
  expect(await school.requests('courseAssessActivityManage/apply')).toEqual([]);
  // Chooses a batch other than the first, so that the change of activity has a choice to replace:
  // "第二批" must give way to "春季批".
  await press('批次 第一批');
  await user.press(await screen.findByRole('radio', { name: '第二批' }));
  await press('参与活动 校级金课');
  await user.press(await screen.findByRole('radio', { name: '线上课程' }));
  await screen.findByRole('button', { name: '批次 春季批' });
  await screen.findByRole('button', { name: '确认', busy: false });
  await press('确认');
  await waitForToast('申请成功');
  const [sent] = await school.requests('courseAssessActivityManage/apply');
  expect(sent?.body).toMatchObject({ activityId: 'assess-online', batchId: 'online-1', applyLevelId: 'online-a' });
  // Opens the form once more and sends it without choosing anything, to see the refusal of a
  // repeated application.
  await press('去申请其他评审');
  await press('确认');
  await waitForToast('该课程已申请过本批次');
});
