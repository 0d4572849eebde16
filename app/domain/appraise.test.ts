/*
 * Checks the phases, texts, buttons and validation of appraisals against a fixed `now`, which is
 * passed to the functions that depend on time, so the results don't change with the day of the
 * run. The activities defined first are shared by the later tests, which spread them and override
 * single fields.
 */
import {
  type Appraisal,
  appraisalActions,
  groupByPhase,
  initialPhase,
  joinProblem,
  judgesLine,
  marksLine,
  Phase,
  periodLine,
  phaseOf,
  resultProblem,
  settingsProblem,
} from './appraise';

/**
 * Months count from zero, so this is noon on 10 March 2026, local time. `running`, `upcoming` and
 * `over` have a limit just one second away from it.
 */
const now = new Date(2026, 2, 10, 12).valueOf();
const from = (start_time: string, end_time: string, status = 1): Appraisal => ({
  id: start_time + end_time + status,
  status,
  start_time,
  end_time,
});
const running = from('2026-03-10 11:59:59', '2026-03-10 12:00:01');
const upcoming = from('2026-03-10 12:00:01', '2026-04-01 00:00:00');
const over = from('2026-01-01 00:00:00', '2026-03-10 11:59:59');
const revoked = from('2026-03-01 00:00:00', '2026-04-01 00:00:00', 2);
/**
 * Starts exactly at `now`: neither before the start nor strictly after it, so it has no phase.
 */
const atStart = from('2026-03-10 12:00:00', '2026-04-01 00:00:00');
/**
 * The period contains `now`, but status 3 is neither active nor revoked, so this has no phase
 * either.
 */
const odd = from('2026-03-01 00:00:00', '2026-04-01 00:00:00', 3);

test('an activity is in one phase at most, and the headings count what the lists show', () => {
  const all = [running, upcoming, over, revoked, atStart, odd];
  expect(all.map((one) => phaseOf(one, now))).toEqual([0, 1, 2, 3, undefined, undefined]);
  // `upcoming` is not asked for, and two activities have no phase, so three of the six appear in
  // no list.
  const phases = groupByPhase(all, [Phase.running, Phase.over, Phase.revoked], now);
  expect(phases.map(({ title }) => title)).toEqual(['进行中(1)', '已结束(1)', '已撤销(1)']);
  expect(phases.map(({ rows }) => rows)).toEqual([[running], [over], [revoked]]);
});

test.each([
  ['the activity in a message', over.id, Phase.over],
  ['a revoked one', revoked.id, Phase.running],
  ['a deleted one', 'gone', Phase.running],
  ['none', ' ', Phase.running],
])('the first tab for a link to %s', (_, id, phase) => {
  expect(initialPhase([running, upcoming, over, revoked], id, now)).toBe(phase);
});

// Type 9 is unknown: the name and the first prefix become empty, while the second falls back to
// 人数. Missing counts read as 0.
test.each([
  [1, 30, 12, '应参评人数：30人 | 已提交人数：12人', '全体'],
  [3, 6, 4, '应参评小组：6个 | 已提交人/组：4', '小组'],
  [4, undefined, undefined, '应参评班级：0个 | 已提交人/班：0', '班级'],
  [9, 1, 1, '应参评：1人 | 已提交人数：1人', ''],
])('texts for judges of type %s', (judge_type, assign_count, submit_count, line, name) => {
  const activity = { ...running, judge_type, player_type: 2, assign_count, submit_count };
  expect(judgesLine(activity)).toBe(line);
  expect(marksLine(activity)).toBe(`评价总分值：0分 | 被评设置：个人 | 参评设置：${name}`);
  expect(periodLine(activity)).toBe('起止时间：2026/03/10 11:59 - 2026/03/10 12:00');
});

/** The buttons of a row, as one text. */
const offers = (role: number, kind: 'byMe' | 'toMe', phase: Phase) => {
  const { changes, join, detail } = appraisalActions(role, kind, phase);
  return [join, detail && '查看详情', changes && '设置'].filter(Boolean).join();
};
// The position of a text is the number of its phase, from 0 for running to 3 for revoked. The rows
// for students stop before revoked.
test.each([
  [1, 'byMe', ['参与评价', '参与评价', '查看评价']],
  [1, 'toMe', ['查看详情', '查看详情', '查看详情']],
  [2, 'byMe', ['参与评价,查看详情,设置', '参与评价,查看详情,设置', '参与评价,查看详情,设置', '设置']],
  [5, 'byMe', ['查看详情', '查看详情', '查看详情', '']],
  [6, 'byMe', ['查看详情,设置', '查看详情,设置', '查看详情,设置', '设置']],
  [7, 'byMe', ['参与评价,查看详情', '参与评价,查看详情', '参与评价,查看详情', '']],
  [8, 'byMe', ['查看详情', '查看详情', '查看详情', '']],
] as const)('buttons for role %s in the list %s', (role, kind, expected) => {
  expect(expected.map((_, phase) => offers(role, kind, phase as Phase))).toEqual(expected);
});

// 2 means yes and 1 means no. A missing `is_judge_result_visiable` hides nothing, since only an
// explicit 1 does.
test.each([
  [Phase.running, {}, undefined, '活动还未结束，不支持查看评价结果'],
  [Phase.upcoming, {}, '活动暂未开始，不支持进入评价', '活动还未结束，不支持查看评价结果'],
  [Phase.over, { is_submit: 1 }, '未参与评价，无法查看评价结果', undefined],
  [Phase.over, { is_submit: 2, is_judge_result_visiable: 1 }, undefined, '教师未公开评价结果'],
])('what a student may open in phase %s with %j', (phase, state, join, result) => {
  expect(joinProblem({ ...over, ...state }, phase)).toBe(join);
  expect(resultProblem({ ...over, ...state }, phase)).toBe(result);
});

// The blank name is reported although the end is valid; `over` ended one second before `now`.
test.each([
  [' ', running.end_time, '评价活动名称不能为空'],
  ['互评', over.end_time, '截止时间不允许在当前时间之前'],
  ['互评', running.end_time, undefined],
])('validation of settings with the name %j and the end %s', (name, end_time, problem) => {
  expect(settingsProblem({ name, end_time, score_type: 1 }, now)).toBe(problem);
});
