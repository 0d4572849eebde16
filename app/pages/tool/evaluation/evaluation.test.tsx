/*
 * Runs the evaluation pages in the whole app against a simulated school server, whose answers can
 * be delayed, dropped or replaced. Most cases follow one form through opening, closing and
 * submitting, then check which requests the server has received. The central rule is that closing
 * an open form saves it, while a form that was submitted, could not be loaded or is read-only is
 * not saved. Cases that expect no save wait for the app to become idle first, since a save could
 * still come late.
 */
import type { EvaluationRequest } from '#/domain/evaluation';
import type { Course } from '#/domain/records';
import { QMApi } from '#/net/api';
import { pop, push } from '#/session/navigation';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

/**
 * Only the fields that these pages need, hence the cast. The list is not requested without a
 * `site_id`.
 */
const math = { id: 'math', name: '高等数学', site_id: 'site-math', school_id: '1' } as Course;

async function openAs(phone: string, role: number) {
  const { screen, user, press } = await openAppInCourse(phone, { ...math, role });
  // The list needs the user id for its query, so the page is opened once the id is known.
  await waitUntil(({ auth }) => auth.user.userId);
  push('courseEvaluation', { item: math });
  return { screen, user, press };
}
/**
 * The bodies and the number of these requests show what was really sent, which the screen alone
 * can't prove.
 */
const sent = async (kind: 'save' | 'submit') => school.requests(`evaluation/${kind}ParticipationEvaluationResult`);
/**
 * The label of the score field for the criterion that the requests call `c3`.
 */
const GRADE = '教学质量→教学内容→重点突出';

test('a form is saved when it closes, and submitted once', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await screen.findByText('本课程参与的评教（3）');
  await press('去评教');
  const grade = await screen.findByLabelText(GRADE);
  // The criterion allows 10 points at most, so 15 is cut to 10 with a message.
  await user.paste(grade, '15');
  await waitForToast('不能大于10');
  expect(grade).toHaveDisplayValue('10');
  // The slow save is still under way when the form is opened again below. The form has to wait for
  // it, or it would show the content from before the 10 points.
  await school.delay('saveParticipationEvaluationResult', 300);
  pop();

  await press('去评教');
  await waitForToast('保存评教结果');
  expect(await screen.findByLabelText(GRADE)).toHaveDisplayValue('10');
  // The score is there but the required advice is not, so nothing is submitted yet.
  await press('提交');
  await waitForToast('意见与建议不能为空');
  await user.paste(screen.getByPlaceholderText('请输入意见与建议'), '很好');
  await press('提交');
  await waitForToast('提交成功');
  await waitUntil(() => openScreenNames() === 'root,courseEvaluation');
  await waitForIdle();
  // The one save belongs to the first closing. The page also closes after the submit, and that
  // must not add a second one.
  expect(await sent('save')).toHaveLength(1);
  expect((await sent('submit'))[0]?.body).toMatchObject({
    score: 10,
    advice: '很好',
    evaluationActivityResultDetailList: [{ evaluationTemplateContentId: 'c3', score: 10 }],
  });

  // A submitted form can still be opened, but its button only explains why it can't be submitted
  // again.
  await press('去评教');
  await press('提交');
  await waitForToast('参评者评价结果已提交，不允许重复提交');
});

test('a form without criteria can not be submitted', async () => {
  // A valid answer with an empty list, so the form loads normally and just has nothing to score.
  const empty = { code: 200, result: { templateContentList: [] } };
  await school.fail('evaluation/templateSystem', { body: empty });
  const { screen, press } = await openAs('13800000011', 1);
  await press('去评教');
  await screen.findByText('暂无评分项，还不能提交');
  expect(screen.queryByRole('button', { name: '提交' })).toBeNull();
});

test('a score that was cleared is not sent', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  const grade = await screen.findByLabelText(GRADE);
  await user.type(grade, '7');
  await user.clear(grade);
  await user.paste(screen.getByPlaceholderText('请输入意见与建议'), '很好');
  await press('提交');
  await waitForToast('提交成功');
  // `toMatchObject` compares the length of arrays too, so the empty list proves that the cleared
  // score was not sent as 0 or as the earlier 7.
  expect((await sent('submit'))[0]?.body).toMatchObject({ evaluationActivityResultDetailList: [] });
});

test('what was filled in on another device stays when a form is saved, and when it is submitted', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByLabelText(GRADE), '8');
  // Stores content for the same form as another device would. The first recorded request for the
  // result supplies the ids, so the form must have been opened before this is called.
  const elsewhere = async (scores: Record<string, number>) => {
    const [asked] = await school.requests('getParticipationEvaluationResult');
    const evaluationActivityResultDetailList = Object.entries(scores).map(([evaluationTemplateContentId, score]) => ({
      evaluationTemplateContentId,
      score,
    }));
    const filled = { ...(asked?.body as EvaluationRequest), advice: '很好', evaluationActivityResultDetailList };
    expect(await QMApi.saveEvaluationResult(filled, { schoolId: '1' })).toMatchObject({ success: true });
  };
  // The open form has loaded its content already and knows nothing of this score or the advice.
  await elsewhere({ c4: 7 });
  pop();
  await waitForToast('保存评教结果');

  await press('去评教');
  // The 8 was entered here and the advice elsewhere. Both are there, so the save did not replace
  // the stored form as a whole.
  expect(await screen.findByLabelText(GRADE)).toHaveDisplayValue('8');
  expect(screen.getByPlaceholderText('请输入意见与建议')).toHaveDisplayValue('很好');
  // Changes `c4` from 7 to 9 behind the back of the form that is open again.
  await elsewhere({ c3: 8, c4: 9 });
  await press('提交');
  await waitForToast('提交成功');
  // 8 for `c3` and the newer 9 for `c4` make 17. With the 7 from before, it would be 15.
  expect((await sent('submit'))[0]?.body).toMatchObject({ score: 17, advice: '很好' });
});

test('if saving a closed form is refused, the user can copy its content', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByPlaceholderText('请输入意见与建议'), '很好');
  // The server answers here and says no, so the user is told at once. Compare the 502 in the next
  // test, which leads to further attempts.
  await school.fail('saveParticipationEvaluationResult', { body: { code: 500, msg: '活动已删除' } });
  pop();
  await screen.findByText('内容无法保存');
  await screen.findByText('复制内容');
  await user.press(screen.getByText('关闭'));

  // The activity may have been over, and was extended.
  await press('去评教');
  // Closing the dialog must not throw the text away: it is back in the form although the server
  // refused it.
  expect(await screen.findByPlaceholderText('请输入意见与建议')).toHaveDisplayValue('很好');
});

test('saving a closed form is retried until the server works again', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByLabelText(GRADE), '8');
  // The first two attempts get a 502 with a page instead of JSON, and the third one gets through.
  await school.fail('saveParticipationEvaluationResult', { status: 502, body: '<html>', times: 2 });
  pop();
  await waitForToast('保存评教结果');
  // Two failed attempts and the successful one.
  expect(await sent('save')).toHaveLength(3);
  await press('去评教');
  expect(await screen.findByLabelText(GRADE)).toHaveDisplayValue('8');
});

test.each([
  ['fails to load', { drop: true, times: 2 }],
  ['has an invalid format', { body: { code: 200, result: { detailList: 'c3=10' } } }],
])('a stored form that %s is not overwritten', async (_, trouble) => {
  const { screen, press } = await openAs('13800000011', 1);
  // Set before the form is opened, so that loading the stored result is what goes wrong. The
  // template still loads.
  await school.fail('getParticipationEvaluationResult', trouble);
  await press('去评教');
  await screen.findByText('加载失败');
  pop();
  await waitUntil(() => openScreenNames() === 'root,courseEvaluation');
  await waitForIdle();
  // The form never mounted, so closing the page has nothing to save. A save here would replace the
  // stored scores with empty ones.
  expect(await sent('save')).toEqual([]);
});

test.each([
  ['refused, is saved', { body: { code: 500, msg: '稍后再试' } }, 1],
  ['accepted, is not', {}, 0],
])('a form that closes during a submit which is %s', async (_, trouble, saves) => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByPlaceholderText('请输入意见与建议'), '很好');
  // The delay of 300 keeps the submit pending while the page closes, so its outcome is not known
  // at that moment.
  await school.fail('submitParticipationEvaluationResult', { ms: 300, ...trouble });
  await press('提交');
  pop();
  await waitUntil(async () => (await sent('submit')).length);
  // With 0 expected saves this is true immediately. The wait for idle below gives an unwanted save
  // the time to show up before the exact count is checked.
  await waitUntil(async () => (await sent('save')).length >= saves);
  await waitForIdle();
  expect(await sent('save')).toHaveLength(saves);
});

test.each([
  ['is a success if the server has the same content', '很好', '提交成功'],
  ['shows the refusal if the server has other content', '一般', '评教结果已提交，不能修改'],
])('a submit that is refused as a duplicate %s', async (_, advice, toastText) => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByPlaceholderText('请输入意见与建议'), '很好');
  // The refusal alone doesn't tell whether an earlier submit of the same content got through, so
  // the stored form decides.
  await school.fail('submitParticipationEvaluationResult', {
    body: { code: 500, msg: '评教结果已提交，不能修改' },
  });
  // Set after the form has loaded, so only requests made from here on get this answer. The form
  // holds 很好: the same advice makes the submit a success, while 一般 lets the server's refusal
  // through.
  await school.fail('getParticipationEvaluationResult', {
    body: { code: 200, result: { status: '2', advice, detailList: [] } },
  });
  await press('提交');
  await waitForToast(toastText);
});

test('a submit whose response was lost is a success if the server has the form', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  await press('去评教');
  await user.paste(await screen.findByPlaceholderText('请输入意见与建议'), '很好');
  // The app gets no answer at all and can't know whether the submit arrived, so it has to look at
  // the stored form.
  await school.fail('submitParticipationEvaluationResult', { drop: true });
  await school.fail('getParticipationEvaluationResult', { body: { code: 200, result: { status: '2' } } });
  await press('提交');
  await waitForToast('提交成功');
  await waitUntil(() => openScreenNames() === 'root,courseEvaluation');
  await waitForIdle();
  // The page closed after a success, so there is nothing left to save.
  expect(await sent('save')).toEqual([]);
});

test('a teacher can read the results, but not change them', async () => {
  const { screen, user, press } = await openAs('13800000001', 3);
  await screen.findByText('查看学生评教');
  // Several rows can have this button, so the first one is taken.
  await user.press((await screen.findAllByRole('button', { name: '查看' }))[0] as never);
  await screen.findByText('已评人数：1人');
  // The row is named by its number and the course, not by the student.
  await press('1 高等数学');
  await screen.findByText('评教详情 (王建国老师)');
  // The stored score is visible to the teacher, while the button to submit is left out.
  expect(await screen.findByLabelText(GRADE)).toHaveDisplayValue('10');
  expect(screen.queryByRole('button', { name: '提交' })).toBeNull();
  pop();
  await waitUntil(() => openScreenNames() === 'root,courseEvaluation,courseEvaluationBuild');
  await waitForIdle();
  // Closing a form that was only read must not write anything to the student's result.
  expect(await sent('save')).toEqual([]);
});
