/*
 * Checks the tool calls by sending them through `localPageHandlers.onAsk`, as a page would, and
 * comparing the answers. The tests cover submitting scores, reading results, restoring a kept
 * draft and loading a reflection. Each starts with `startAs`, then changes the data or makes an
 * endpoint fail through `school`. Within a test the order of the calls matters, since later
 * answers depend on scores kept or submitted before.
 */
import { AuthActions } from '#/actions';
import type { JudgeSheet } from '#/domain/appraise';
import type { CallPayload, PageCall } from '#/domain/pageCalls';
import { dispatch } from '#/session/session';
import { startAs } from '../../test/app';
import { school } from '../../test/school';
import { localPageHandlers } from './pageCalls';

/**
 * The caller's fields are checked against `Name`; the cast is needed because the compiler can't
 * match a generic name with its fields inside the object.
 */
const ask = <Name extends PageCall>(name: Name, fields: CallPayload<Name>) =>
  localPageHandlers.onAsk({ name, fields: fields as never });
const homework = { group_id: 'math', activity_id: 'appraise-homework' };
const ended = { group_id: 'math', activity_id: 'ended' };
const report = { group_id: 'math', activity_id: 'appraise-report' };

test('a student judges the others once, within the full marks, and reads only their own public result', async () => {
  await startAs('13800000011');
  expect(await ask('judgeSheet', homework)).toMatchObject({ players: [{ player_id: '1005', name: '林小红' }] });
  const scores = (score: number) => ask('submitScores', { ...homework, scores: [{ player_id: '1005', score }] });
  // The refused 101 must not use up the single submission: 90 is still accepted after it, and then
  // 91 is refused although it is within the marks.
  expect(await scores(101)).toBe(false);
  expect(await scores(90)).toBe(true);
  expect(await scores(91)).toBe(false);
  expect(await ask('judgeSheet', homework)).toMatchObject({ is_submit: 2, players: [{ score: 90 }] });

  // The score is the mean of the two given: (85 + 88) / 2 = 86.5.
  expect(await ask('playerResult', { ...ended, player_id: '1004' })).toMatchObject({ score: 86.5, scores: [85, 88] });
  expect(await ask('playerResult', { ...ended, player_id: '1005' })).toEqual({ refusal: '没有权限。' });
  expect(await ask('playerResult', { ...report, player_id: '1004' })).toEqual({ refusal: '教师未公开评价结果' });
  expect(await ask('appraisalResults', ended)).toEqual({ refusal: '没有权限。' });
});

// Each row holds the change made after the scores were kept, and what `judgeSheet` answers then.
// Only the ended activity still yields a sheet, with the kept 42.5 filled in.
test.each([
  ['revoked', { status: 2 }, { refusal: '评价活动已被撤销' }],
  ['deleted', { id: 'gone' }, { refusal: '评价活动不存在' }],
  ['moved', { start_time: '2100-01-01 00:00:00' }, { refusal: '评价活动尚未开始' }],
  ['ended', { end_time: '2020-01-01 00:00:00' }, { is_open: 1, players: [{ score: 42.5 }] }],
])('scores for an activity that was %s are refused with the reason', async (_, change, answer) => {
  await startAs('13800000011');
  dispatch(AuthActions.setUser({ id: '1004' }));
  const scores = [{ player_id: '1005', score: 42.5 }];
  await ask('keepScores', { ...homework, scores });
  await school.change('appraisals', 'appraise-homework', change);
  // The handler answers only true or false here; the reason comes from the `judgeSheet` call that
  // follows.
  expect(await ask('submitScores', { ...homework, scores })).toBe(false);
  expect(await ask('judgeSheet', homework)).toMatchObject(answer);
});

test('scores that were not submitted are restored for the same user, even if the activity was over meanwhile', async () => {
  await startAs('13800000011');
  // Switches the user before asking, so the same device reads the sheet as different people.
  const scoreFor = async (id: string) => {
    dispatch(AuthActions.setUser({ id }));
    const sheet = (await ask('judgeSheet', homework)) as JudgeSheet;
    return sheet.players[0]?.score;
  };
  expect(await scoreFor('1004')).toBeUndefined();
  await ask('keepScores', { ...homework, scores: [{ player_id: '1005', score: 42.5 }] });
  expect(await scoreFor('1006')).toBeUndefined();
  expect(await scoreFor('1004')).toBe(42.5);

  const day = 24 * 60 * 60 * 1000;
  const endIn = (days: number) =>
    school.change('appraisals', 'appraise-homework', { end_time: new Date(Date.now() + days * day).toISOString() });
  // Opening the sheet of an activity that ended a day ago must not drop the draft: it is still
  // there once the end is moved to tomorrow.
  await endIn(-1);
  expect(await scoreFor('1004')).toBe(42.5);
  await endIn(1);
  expect(await scoreFor('1004')).toBe(42.5);
});

test('a reflection without content counts as not loaded', async () => {
  await startAs('13800000001');
  const place = { group_id: 'math', reflect_id: 'reflection-exam' };
  expect(await ask('reflection', place)).toMatchObject({ title: '期中测验之后' });
  const answerWith = (fields: object) =>
    school.fail('resource/myRethink', { body: { success: true, data: [{ id: 'reflection-exam', ...fields }] } });
  // The field is absent here, unlike the null below, which still counts as loaded.
  await answerWith({ title: '空' });
  expect(await ask('reflection', place)).toBeUndefined();
  await answerWith({ title: '空', content: null });
  expect(await ask('reflection', place)).toEqual({ title: '空', content: '' });
  expect(await ask('reflection', { ...place, reflect_id: 'gone' })).toBeUndefined();
});
