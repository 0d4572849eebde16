/*
 * Follows the settings of a task from their defaults to the requests that carry them, at one fixed
 * moment. changeSetting and pickTime answer a wish with an outcome: a change to merge, a refusal,
 * a notice or an alternative. applyChange merges a change and moves the times that depend on it,
 * and missingSetting checks the result. For a published task, openPublished yields both the
 * settings to edit and those that count as saved, which hasChanges compares section by section.
 * The tables patch shared fixtures, so a function that altered its arguments would upset later
 * cases.
 */
import { readDate } from './dates';
import type { Paper } from './questions';
import type { Member, ResourceNode, TaskDetails } from './records';
import {
  changedSettings,
  defaultsFor,
  hasChanges,
  judgeQuesAssignOriginHasCancel,
  missingSetting,
  newSettings,
  type QuesTaskSettings,
  type SavedSettings,
  type Section,
  toIsoTime,
} from './taskSettings';
import {
  applyChange,
  changeSetting,
  commonPolicy,
  moocPolicy,
  type Outcome,
  pickTime,
  questionPolicy,
  quickPolicy,
  type TimeField,
  withPresentTimes,
} from './taskSettingsRules';
import { classTargets, getDefaultSubgroupSchemasId, getTargetSubGroupList, resolveSchema } from './taskSettingsTargets';
import {
  getPutQuesTaskInfo,
  getPutTaskInfo,
  getQuickQuesTaskInfo,
  getUpdateQuesTaskAssign,
  getUpdateQuesTaskBasic,
  moocWire,
  openPublished,
} from './taskSettingsWire';
import { TaskType } from './tasks';

const QUESTIONS = 7;
const DISCUSSION = 8;
/** A Monday morning. */
const now = new Date(2026, 2, 2, 10, 15).getTime();
/**
 * Local time in March 2026. Days outside the month roll over, which the tables use for distant
 * times: at(-9) is 19 February and day 36 is 5 April.
 */
const at = (day: number, hour = 0, minute = 0) => toIsoTime(new Date(2026, 2, day, hour, minute));
const endOf = (day: number) => toIsoTime(readDate(at(day)).endOf('day'));
/** The pickers know whole minutes. */
const after = (time: string) => toIsoTime(readDate(time).add(1, 'minute'));

const group = (id: string, subgroup_schemas_id: string) => ({ id, subgroup_schemas_id, group_id: 'c', group_name: id });
/**
 * Two schemas of one course, each with its own groups under the same id. schema_type separates
 * ordinary groups from classes: taskDistributeType 2 has to find teams, 4 has to find classes.
 */
const grouping = {
  schemas: [
    { id: 'teams', group_id: 'c', title: '实验分组', schema_type: 1 },
    { id: 'classes', group_id: 'c', title: '班级', schema_type: 2 },
  ],
  groups: [
    { id: 'teams', data: [group('t1', 'teams'), group('t2', 'teams')] },
    { id: 'classes', data: [group('k1', 'classes'), group('k2', 'classes')] },
  ],
};
const none = { schemas: [], groups: [] };
/**
 * The starting point of nearly every case; rows name only what differs from it. Building it from
 * the fixed now makes its times comparable with at() and endOf().
 */
const questions = newSettings(QUESTIONS, now);
const policies = { common: commonPolicy, question: questionPolicy, quick: quickPolicy, mooc: moocPolicy };
type Policy = keyof typeof policies;
/**
 * By default the task is new: nothing is saved, and base, the settings to which a choice can
 * return, equals the defaults. A row replaces single entries through its place.
 */
const circumstances = { now, isPublished: false, isOver: false, saved: {}, base: questions, grouping };
/**
 * The literal above gives saved the type of an empty object, so the intersection adds its real
 * fields.
 */
type Place = Partial<typeof circumstances> & { saved?: SavedSettings };

// The start is day 2, so the week ends with day 9 and results come out at that same moment.
// markEndTime is filled in as well, twelve days after the start, although a new task is not marked
// by students yet.
test('a new question set runs for a week, to the end of that day', () => {
  expect(questions).toMatchObject({
    taskType: 2,
    startDate: at(2, 10, 15),
    endDate: endOf(9),
    intervalDate: endOf(9),
    reviewType: 4,
    repeatTime: 2,
    showStandardAnswer: true,
    markEndTime: endOf(14),
    taskDistributeType: 3,
    finishType: 2,
  });
  expect(newSettings(DISCUSSION, now)).toMatchObject({ taskType: 6, finishType: 1, endDate: endOf(9) });
});

/**
 * A wish holds exactly one setting, as the test hands over only its first entry. The outcome lists
 * everything that has to change along with it.
 */
type Change = [
  about: string,
  policy: Policy,
  before: Partial<QuesTaskSettings>,
  wish: Partial<QuesTaskSettings>,
  outcome: Outcome,
  place?: Place,
];
/**
 * An empty saved stands for a published task of which no earlier settings are known.
 */
const published = (saved: SavedSettings = {}) => ({ isPublished: true, saved });

// Results depend on marks, and marks on the period. Marking by students normally ends twelve days
// after the start: day 1 gives the end of day 13, and results follow one minute later. In a
// published task that started on day -9 and ends on day 12, twelve days would fall before the end,
// so it becomes five days after the end, day 17. If the task is over, the five days count from
// now, day 2, giving day 7. Immediate results (reviewType 2) and marking by students exclude each
// other, and the saved values count in that check too.
test.each<Change>([
  [
    'another type starts now, with its own duration and results',
    'question',
    { startDate: at(1), markMode: 1 },
    { taskType: 4 },
    {
      change: {
        taskType: 4,
        startDate: at(2, 10, 15),
        endDate: endOf(3),
        repeatTime: 1,
        reviewType: 4,
        showStandardAnswer: true,
        intervalDate: endOf(3),
      },
    },
  ],
  [
    'an exercise takes five minutes, and results wait for marking by students',
    'question',
    { markMode: 3, markEndTime: at(20) },
    { taskType: 3 },
    {
      change: {
        taskType: 3,
        startDate: at(2, 10, 15),
        endDate: at(2, 10, 20),
        repeatTime: 2,
        reviewType: 3,
        showStandardAnswer: true,
        intervalDate: at(20, 0, 1),
      },
    },
  ],
  [
    'a task that is over only changes its type',
    'question',
    {},
    { taskType: 5 },
    { change: { taskType: 5 } },
    { isOver: true },
  ],
  [
    'on the quick page another type keeps the time of the results',
    'quick',
    {},
    { taskType: 5 },
    {
      change: {
        taskType: 5,
        startDate: at(2, 10, 15),
        endDate: endOf(9),
        repeatTime: 2,
        reviewType: 1,
        showStandardAnswer: false,
      },
    },
  ],
  [
    'immediate results allow a single attempt',
    'question',
    { endDate: at(5) },
    { reviewType: 2 },
    { change: { reviewType: 2, intervalDate: at(5), showStandardAnswer: true, repeatTime: 1 } },
  ],
  [
    'other results restore the saved number of attempts',
    'question',
    { endDate: at(5), repeatTime: 1 },
    { reviewType: 1 },
    { change: { reviewType: 1, intervalDate: at(5), showStandardAnswer: false, repeatTime: 7 } },
    published({ repeatTime: 7 }),
  ],
  [
    'on the quick page immediate results end marking by students',
    'quick',
    { endDate: at(5), markMode: 4 },
    { reviewType: 2 },
    { change: { reviewType: 2, intervalDate: endOf(9), showStandardAnswer: true, repeatTime: 1, markMode: 1 } },
  ],
  [
    'immediate results are refused while students mark',
    'question',
    { markMode: 4 },
    { reviewType: 2 },
    { refused: '设置学生自评或互评时，无法选择提交后公布答案' },
  ],
  [
    '… also if only the saved settings say so',
    'question',
    { markMode: 1 },
    { reviewType: 2 },
    { refused: '设置学生自评或互评时，无法选择提交后公布答案' },
    published({ markMode: 3 }),
  ],
  [
    'marking by students is refused with immediate results',
    'question',
    { reviewType: 4 },
    { markMode: 3 },
    { refused: '设置提交后公布答案时，无法选择学生自评或互评' },
    published({ reviewType: 2 }),
  ],
  [
    'students mark until twelve days after the start, then results come out',
    'question',
    { startDate: at(1, 9) },
    { markMode: 3 },
    { change: { markMode: 3, markEndTime: endOf(13), intervalDate: after(endOf(13)) } },
  ],
  [
    '… and for days after the end of a published task',
    'question',
    { startDate: at(-9), endDate: at(12) },
    { markMode: 4 },
    { change: { markMode: 4, markEndTime: endOf(17), intervalDate: after(endOf(17)) } },
    published(),
  ],
  [
    '… or from now on, if it is over',
    'question',
    { startDate: at(-20), endDate: at(-9) },
    { markMode: 4 },
    { change: { markMode: 4, markEndTime: endOf(7), intervalDate: after(endOf(7)) } },
    { ...published(), isOver: true },
  ],
  [
    'on the quick page timed results wait for the end',
    'quick',
    { endDate: at(20) },
    { reviewType: 3 },
    { change: { reviewType: 3, intervalDate: at(20), showStandardAnswer: true, repeatTime: 2, markMode: 1 } },
  ],
  [
    'when a teacher marks again, results are published at the end',
    'question',
    { startDate: at(1), endDate: at(6), intervalDate: at(9) },
    { markMode: 2 },
    { change: { markMode: 2, markEndTime: endOf(13), intervalDate: at(6) } },
  ],
  [
    '… or at their planned time, if the task is published',
    'question',
    { startDate: at(1), endDate: at(6), intervalDate: at(9) },
    { markMode: 2 },
    { change: { markMode: 2, markEndTime: endOf(13), intervalDate: at(9) } },
    published(),
  ],
  [
    'in a MOOC the results move to the end, and nothing else changes',
    'mooc',
    { endDate: at(5), intervalDate: at(8) },
    { reviewType: 2 },
    { change: { reviewType: 2, intervalDate: at(5) } },
  ],
  ['… nor does another way of marking', 'mooc', { intervalDate: at(8) }, { markMode: 2 }, { change: { markMode: 2 } }],
  [
    'groups hand in together',
    'common',
    { finishType: 1, selectGroups: ['k1'] },
    { taskDistributeType: 2 },
    { change: { taskDistributeType: 2, subgroupSchemasId: 'teams', finishType: 2, selectGroups: [] } },
  ],
  [
    '… but each member discusses alone',
    'common',
    { taskType: 6 },
    { taskDistributeType: 2 },
    { change: { taskDistributeType: 2, subgroupSchemasId: 'teams', finishType: 1, selectGroups: [] } },
  ],
  [
    'classes have a schema of their own',
    'question',
    {},
    { taskDistributeType: 4 },
    { change: { taskDistributeType: 4, subgroupSchemasId: 'classes', finishType: 1, selectGroups: [] } },
  ],
  [
    'a course without groups says so',
    'question',
    {},
    { taskDistributeType: 2 },
    {
      change: { taskDistributeType: 2, subgroupSchemasId: '', finishType: 2, selectGroups: [] },
      notice: '未获取到分组信息，请创建分组或刷新课程',
    },
    { grouping: none },
  ],
  ['the same schema keeps its groups', 'question', { subgroupSchemasId: 'teams' }, { subgroupSchemasId: 'teams' }, {}],
  [
    'another schema clears the chosen groups',
    'question',
    { subgroupSchemasId: 'teams' },
    { subgroupSchemasId: 'other' },
    { change: { subgroupSchemasId: 'other', selectGroups: [] } },
  ],
  [
    'a discussion cannot be finished by one for all',
    'common',
    { taskType: 6 },
    { finishType: 2 },
    { refused: '讨论不允许发布为班级/小组合作!' },
  ],
  ['a setting without a rule just changes', 'question', {}, { markCount: 3 }, { change: { markCount: 3 } }],
])('%s', (_, policy, before, wish, outcome, place = {}) => {
  // The fallback pair only satisfies the type of an empty wish; no row has one.
  const [[key, value] = ['', undefined]] = Object.entries(wish);
  const done = changeSetting(
    policies[policy],
    key as keyof QuesTaskSettings,
    value as never,
    { ...questions, ...before },
    {
      ...circumstances,
      ...place,
    },
  );
  // Compares the whole outcome, so a setting that changes without being listed fails the row. An
  // expected {} means that nothing is changed, refused or announced.
  expect(done).toEqual(outcome);
});

/**
 * Differs from the defaults in the settings that the rules reset, so a return to defaults instead
 * of these values would show. Five attempts stand against two, finishType 1 is not what groups
 * normally get, and marking ends only two hours after the task.
 */
const chosen = {
  ...questions,
  startDate: at(1, 9),
  endDate: at(6),
  repeatTime: 5,
  showStandardAnswer: false,
  markMode: 4,
  markEndTime: at(6, 2),
  intervalDate: at(8),
  taskDistributeType: 2,
  finishType: 1,
  subgroupSchemasId: 'teams',
  selectGroups: ['t1'],
};
// The third column must differ from the value in chosen, or the first step would change nothing.
// None of these wishes may be refused either: the question page starts with reviewType 4, which
// allows marking by students.
test.each<[Policy, keyof QuesTaskSettings, number | string]>([
  ['question', 'taskType', 4],
  ['question', 'reviewType', 1],
  ['question', 'markMode', 1],
  ['question', 'taskDistributeType', 3],
  ['question', 'subgroupSchemasId', 'others'],
  ['quick', 'taskType', 5],
  ['quick', 'reviewType', 2],
  ['mooc', 'taskType', 4],
  ['mooc', 'reviewType', 3],
])('%s: who looks at another %s and returns gets all settings back', (policy, key, other) => {
  // Merges a change as a form would. Base stays at chosen in both steps, which is how the second
  // one can find the values that the first has overwritten.
  const choose = (value: unknown, settings: QuesTaskSettings) => ({
    ...settings,
    ...changeSetting(policies[policy], key, value as never, settings, { ...circumstances, base: chosen }).change,
  });
  const changed = choose(other, chosen);
  // Proves that the first step took effect. Had it been refused, the settings would still equal
  // chosen and the next check would pass without testing anything.
  expect(changed[key]).toBe(other);
  expect(choose(chosen[key], changed)).toEqual(chosen);
});

// The counterpart of the round trip above: restoring base literally would put results on day 10,
// before the new end on day 12. The restored time therefore has to give way to the end.
test('… but marks and results still wait for an end that was moved meanwhile', () => {
  const base = { ...questions, reviewType: 3, intervalDate: at(10) };
  const settings = { ...base, reviewType: 4, endDate: at(12) };
  const { change } = changeSetting(questionPolicy, 'reviewType', 3, settings, { ...circumstances, base });
  expect(change).toMatchObject({ reviewType: 3, intervalDate: at(12) });
  // The same for marks: base closes them on day 8, but the task now ends on day 20, so the old
  // time cannot come back as it was.
  const marked = { ...questions, markMode: 4, markEndTime: at(8) };
  const later = { ...marked, markMode: 1, endDate: at(20) };
  const back = changeSetting(questionPolicy, 'markMode', 4, later, { ...circumstances, base: marked }).change;
  expect(String(back?.markEndTime) > at(20)).toBe(true);
});

// Here base itself breaks the usual order, with marks closing on day 5 and the task ending on day
// 9. Undoing an unrelated setting must not repair that, or the teacher would be left with a change
// that nobody made.
test('a setting that is changed back leaves all others alone, even if students have to mark before the end', () => {
  const base = { ...questions, markMode: 4, markEndTime: at(5), endDate: at(9) };
  const settings = { ...base, allowAfterSubmitted: true };
  const place = { ...circumstances, ...published(base), base };
  const { change } = changeSetting(questionPolicy, 'allowAfterSubmitted', false, settings, place);
  expect({ ...settings, ...change }).toEqual(base);
});

/**
 * The time is the single value picked; the outcome is compared as a whole, like that of a Change.
 */
type Time = [
  policy: Policy,
  before: Partial<QuesTaskSettings>,
  field: TimeField,
  time: string,
  outcome: Outcome,
  place?: Place,
];
/**
 * Both ends of the period lie at midnight, so the start on day 2 is already ten hours past. The
 * two variants add one dependent time each: marks until day 14, or results on day 12.
 */
const period = { startDate: at(2), endDate: at(9) };
const marked = { ...period, markMode: 4, markEndTime: at(14) };
const timed = { ...period, reviewType: 3, intervalDate: at(12) };
/**
 * For the limit of one minute: an end 59 seconds ahead is refused, one 60 seconds ahead is
 * accepted.
 */
const soon = (seconds: number) => toIsoTime(now + seconds * 1000);

describe('a new time', () => {
  // Equal times are refused where one has to follow the other: on the question page a start on day
  // 9, results on day 9 and marks until day 9 all fail against an end on day 9. An end on day 1 is
  // both before the start and in the past, and the message about the start wins. Moving the end
  // beyond the marks, to day 15, is allowed in a new task, where applyChange can still move them,
  // but refused once the task is published. Later marks push results along: day 20 gives 00:01 of
  // that day.
  test.each<Time>([
    ['common', period, 'startDate', at(9), { refused: '开始时间不能大于截止时间!' }],
    ['common', { ...period, startDate: '' }, 'endDate', at(9), { refused: '请先选择开始时间!' }],
    ['common', period, 'endDate', at(1), { refused: '截止时间不能小于开始时间!' }],
    ['common', period, 'endDate', at(2, 10), { refused: '截止时间不能小于当前时间!' }],
    ['common', period, 'endDate', at(2), { change: { endDate: at(2) } }, published()],

    ['question', period, 'startDate', at(9), { refused: '答题开始时间不能大于答题截止时间!' }],
    ['question', period, 'startDate', at(1), { change: { startDate: at(1) } }],
    ['question', { ...period, startDate: '' }, 'endDate', at(9), { refused: '请先选择答题开始时间!' }],
    ['question', period, 'endDate', at(1), { refused: '答题截止时间不能小于答题开始时间!' }],
    ['question', period, 'endDate', soon(59), { refused: '答题截止时间必须大于当前时间' }, published()],
    ['question', period, 'endDate', soon(60), { change: { endDate: soon(60) } }],

    ['question', marked, 'endDate', at(15), { change: { endDate: at(15) } }],
    ['question', marked, 'endDate', at(15), { refused: '答题截止时间不能大于互评截止时间!' }, published()],

    ['question', { ...period, endDate: '' }, 'intervalDate', at(9), { refused: '请先选择答题截止时间!' }],
    ['question', period, 'intervalDate', at(9), { refused: '定时公布时间必须大于答题截止时间!' }],
    ['question', { ...marked, markMode: 3 }, 'intervalDate', at(14), { refused: '定时公布时间必须大于自评截止时间!' }],
    ['quick', marked, 'intervalDate', at(10), { change: { intervalDate: at(10) } }],
    ['mooc', timed, 'endDate', at(10), { change: { endDate: at(10), intervalDate: at(12) } }],
    ['mooc', timed, 'endDate', at(13), { change: { endDate: at(13), intervalDate: at(13) } }, published()],
    ['mooc', period, 'endDate', soon(59), { refused: '答题截止时间必须大于当前时间' }, published()],
    ['question', marked, 'markEndTime', at(9), { refused: '互评截止时间不能早于答题截止时间!' }],
    [
      'question',
      { ...marked, intervalDate: at(15) },
      'markEndTime',
      at(20),
      { change: { markEndTime: at(20), intervalDate: at(20, 0, 1) } },
      published(),
    ],
  ])('%#, %s', (policy, before, field, time, outcome, place = {}) => {
    expect(
      pickTime(policies[policy], field, time, { ...questions, ...before }, { ...circumstances, ...place }),
    ).toEqual(outcome);
  });

  // Results planned for day 12 keep the later of their own time and the new end: an end on day 10
  // leaves 12, one on day 13 gives 13. The alternative, together, publishes them exactly at the
  // end.
  test.each([
    ['earlier', 10, 12],
    ['later', 13, 13],
  ])('an end %s than timed results lets the teacher choose when to publish them', (_, end, results) => {
    expect(pickTime(quickPolicy, 'endDate', at(end), { ...questions, ...timed }, circumstances)).toEqual({
      change: { endDate: at(end), intervalDate: at(results) },
      together: { endDate: at(end), intervalDate: at(end) },
    });
  });

  // The new end, day 10, is still before the marks close on day 14, so the change goes through and
  // comes with a notice instead of a refusal.
  test('warns about marks that students have already given', () => {
    const place = { ...circumstances, ...published() };
    const { change, notice } = pickTime(questionPolicy, 'endDate', at(10), { ...questions, ...marked }, place);
    expect(change).toEqual({ endDate: at(10) });
    // A dot does not match a line break, so the notice must consist of exactly two lines.
    expect(notice).toMatch(/^修改提交截止时间会保留.*\n.*【重新发起自评\/互评】。$/);
  });
});

/**
 * An end long after the default time for marks, which makes applyChange move them.
 */
const afterMonth = { ...period, endDate: endOf(31) };
/**
 * The change may hold several settings, since it can come from an outcome. The last column adds to
 * it or overrides it: it names what the settings must contain in the end.
 */
type Order = [
  about: string,
  policy: Policy,
  before: Partial<QuesTaskSettings>,
  change: SavedSettings,
  after: SavedSettings,
];
// Marks that close before the end are always moved to the fifth day after it: an end on day 31
// gives day 36, in whichever order the two were set. A new end must also leave a full day. With
// marks until midnight of day 14, an end at 9:00 on day 13 leaves 15 hours and moves them to day
// 18, while midnight of day 13 leaves 24 hours and keeps them. Two hours chosen by the teacher
// stay, also after a change of another setting. Results before the marks move on the question
// page, but not on the quick page.
test.each<Order>([
  [
    'a late end, then marking by students',
    'question',
    afterMonth,
    { markMode: 4, markEndTime: at(14), intervalDate: at(14) },
    { markEndTime: endOf(36), intervalDate: after(endOf(36)) },
  ],
  [
    'marking by students, then a late end',
    'question',
    marked,
    { endDate: at(31) },
    { markEndTime: endOf(36), intervalDate: after(endOf(36)) },
  ],
  ['an end that leaves only hours', 'question', marked, { endDate: at(13, 9) }, { markEndTime: endOf(18) }],
  ['an end that leaves a day', 'question', marked, { endDate: at(13) }, { markEndTime: at(14) }],
  [
    'only hours, if the teacher has chosen that',
    'question',
    marked,
    { markEndTime: at(9, 2) },
    { markEndTime: at(9, 2) },
  ],
  [
    '… also after another change',
    'question',
    { ...marked, markEndTime: at(9, 2) },
    { markCount: 3 },
    { markEndTime: at(9, 2) },
  ],
  [
    'results that were planned earlier',
    'question',
    { ...marked, intervalDate: at(15) },
    { markEndTime: at(20) },
    { intervalDate: at(20, 0, 1) },
  ],
  [
    'results that are planned even later',
    'question',
    { ...marked, intervalDate: at(25) },
    { markEndTime: at(20) },
    { intervalDate: at(25) },
  ],
  [
    'on the quick page, which does not show it',
    'quick',
    marked,
    { endDate: at(20), intervalDate: at(21) },
    { markEndTime: endOf(25), intervalDate: at(21) },
  ],
  [
    '… and results are moved once the other page opens',
    'question',
    { ...marked, intervalDate: at(10) },
    {},
    { intervalDate: at(14, 0, 1) },
  ],
  [
    'marking by teachers does not depend on the end',
    'question',
    period,
    { endDate: at(31) },
    { markEndTime: questions.markEndTime },
  ],
  ['… nor in a MOOC', 'mooc', period, { endDate: at(31) }, { intervalDate: questions.intervalDate }],
])('a new task leaves time for marking: %s', (_, policy, before, change, after) => {
  const settings = applyChange(policies[policy], { ...questions, ...before }, change);
  // In this callback, after is the last column of the row and hides the helper of that name. It is
  // spread last because a moved time replaces the one in the change.
  expect(settings).toMatchObject({ ...change, ...after });
  // Whatever is merged must be ready to publish, with no time left empty or out of order.
  expect(missingSetting(settings, 'all')).toBeUndefined();
});

// An untouched exercise keeps its five minutes: opened at 10:15 and looked at six minutes later,
// it runs from 10:21 to 10:26. A chosen end or a planned start stops this altogether, while
// results that were set for later merely stay where they are.
test.each<[string, SavedSettings, SavedSettings]>([
  [
    'an exercise, with its results',
    {},
    { startDate: at(2, 10, 21), endDate: at(2, 10, 26), intervalDate: at(2, 10, 26) },
  ],
  ['… but not an end that the teacher has chosen', { endDate: at(2, 10, 30) }, {}],
  ['… nor a planned lesson', { startDate: at(3, 8), endDate: at(3, 8, 5) }, {}],
  ['… nor later results', { intervalDate: at(3) }, { startDate: at(2, 10, 21), endDate: at(2, 10, 26) }],
  ['no homework', defaultsFor(TaskType.homework, now), {}],
])('times that a form proposes follow the clock: %s', (_, changes, followed) => {
  // Results start at 10:20, the proposed end, so they count as proposed too and move with it
  // unless a row overrides them.
  const exercise = { ...questions, ...defaultsFor(TaskType.practice, now), intervalDate: at(2, 10, 20), ...changes };
  // Six minutes are one more than the exercise takes, so its proposed end has already passed.
  expect(withPresentTimes(exercise, now + 6 * 60_000)).toEqual({ ...exercise, ...followed });
});

describe('what has changed', () => {
  const saved = { ...questions, subgroupSchemasId: 'teams', taskDistributeType: 2, selectGroups: ['t1', 't2'] };
  // Twenty seconds do not count as another start, a minute does. Settings that are switched off
  // are ignored: limitTime without isLimitTime, intervalDate without timed results, and the
  // details of marking while markMode is 1. Groups are compared as a set, so t2, t1 equals t1, t2.
  test.each<[Section, Partial<QuesTaskSettings>, boolean]>([
    ['basic', { startDate: toIsoTime(now + 20_000) }, false],
    ['basic', { startDate: toIsoTime(now + 60_000) }, true],
    ['basic', { allowAfterSubmitted: true }, true],
    ['basic', { limitTime: 5, intervalDate: at(20) }, false],
    ['mark', { markEndTime: at(20), markCount: 3, markWeight: 9 }, false],
    ['mark', { markMode: 3 }, true],
    ['assign', { selectGroups: ['t2', 't1'] }, false],
    ['assign', { selectGroups: ['t1', 't2', 't3'] }, true],
  ])('%#', (section, change, expected) => expect(hasChanges(section, saved, { ...saved, ...change })).toBe(expected));

  // Adding t3 takes the task from nobody, whereas replacing t1 does. Another schema counts as a
  // loss even if the chosen ids stay the same.
  test.each([
    [{ selectGroups: ['t1', 't2', 't3'] }, false],
    [{ selectGroups: ['t2', 't3'] }, true],
    [{ subgroupSchemasId: 'other' }, true],
  ])('a recipient loses the task by %o: %s', (change, expected) =>
    expect(judgeQuesAssignOriginHasCancel(saved, { ...saved, ...change })).toBe(expected),
  );

  // The same details matter once the switch that uses them is on, here on both sides so that only
  // the detail differs. Marking one's own work (3) has no use for markCount and scoreType, while
  // marking each other's (4) does depend on scoreType.
  test.each<[Partial<QuesTaskSettings>, Partial<QuesTaskSettings>, Section, boolean]>([
    [{ isLimitTime: true }, { limitTime: 5 }, 'basic', true],
    [{ reviewType: 3 }, { intervalDate: at(20) }, 'basic', true],
    [{ markMode: 3 }, { markCount: 3, scoreType: 2 }, 'mark', false],
    [{ markMode: 3 }, { markEndTime: at(20) }, 'mark', true],
    [{ markMode: 4 }, { scoreType: 2 }, 'mark', true],
  ])('with %o, changing %o', (both, change, section, expected) => {
    expect(hasChanges(section, { ...saved, ...both }, { ...saved, ...both, ...change })).toBe(expected);
  });

  // With markMode 2 the end of marking is not in use, so its new value is left out. Recipients go
  // as one set, unchanged fields included, because a group id has a meaning only together with its
  // schema.
  test.each<[string, Partial<QuesTaskSettings>, Partial<QuesTaskSettings>]>([
    ['a setting that nobody else has changed', { endDate: at(20) }, { endDate: at(20) }],
    ['no time that only a rule has changed', { markMode: 2, markEndTime: at(20) }, { markMode: 2 }],
    [
      'groups together with their schema',
      { selectGroups: ['t1'] },
      {
        taskDistributeType: 2,
        finishType: questions.finishType,
        subgroupSchemasId: 'teams',
        selectMembers: [],
        selectGroups: ['t1'],
      },
    ],
  ])('only the own changes are saved: %s', (_, change, changes) => {
    expect(changedSettings(saved, { ...saved, ...change })).toEqual(changes);
  });
});

// Only the first problem is reported: a missing start before a missing end, and marks before
// recipients. Each scope looks at its own section, so assign accepts an empty start. The order of
// marks and end concerns two sections and is checked in both, with equality refused: marks until
// the end of day 9 fail against the default end. Without marking by students an empty markEndTime
// is fine.
test.each([
  ['basic', { startDate: '', endDate: '' }, '请选择开始时间!'],
  ['basic', { endDate: '' }, '请选择结束时间!'],
  ['basic', { reviewType: 3, intervalDate: '' }, '请选择定时公布时间!'],
  ['basic', { startDate: at(9), endDate: at(8) }, '截止时间不能小于开始时间!'],
  ['mark', { markMode: 3, markEndTime: '', endDate: '' }, '请选择自评截止时间!'],
  ['all', { markMode: 4, markEndTime: '', taskDistributeType: 1 }, '请选择互评截止时间!'],
  ['assign', { taskDistributeType: 1, startDate: '' }, '任务分配给个人时，成员不能为空!'],
  ['all', { taskDistributeType: 2 }, '任务分配给小组时，分组不能为空!'],
  ['all', { taskDistributeType: 4 }, '任务分配给班级时，班级不能为空!'],
  ['basic', { taskDistributeType: 4 }, undefined],
  ['all', { markEndTime: '' }, undefined],
  ['all', { markMode: 4, markEndTime: endOf(9) }, '互评截止时间不能早于答题截止时间!'],
  ['basic', { markMode: 4, markEndTime: endOf(9) }, '互评截止时间不能早于答题截止时间!'],
  ['mark', { markMode: 3, markEndTime: endOf(9) }, '自评截止时间不能早于答题截止时间!'],
  ['assign', { markMode: 4, markEndTime: endOf(9), taskDistributeType: 3 }, undefined],
] as const)('validation of %s with %o: %s', (scope, settings, problem) => {
  expect(missingSetting({ ...questions, ...settings }, scope)).toBe(problem);
});

// A schema whose groups have not arrived can be offered but not chosen by default, hence the empty
// id.
test('schemas are offered while their groups are loading; the newest one of any type is the default', () => {
  const half = { ...grouping, groups: [] };
  expect(getTargetSubGroupList(half, 'teams')).toEqual({
    groupConfig: [{ label: '实验分组', value: 'teams' }],
    groupList: [],
  });
  expect(getDefaultSubgroupSchemasId(half)).toBe('');
  expect(getDefaultSubgroupSchemasId({ ...grouping, schemas: grouping.schemas.slice(1) })).toBe('classes');
  // With the groups at hand, ids that belong to no class are dropped at once, here elsewhere.
  expect(classTargets(grouping, ['k2', 'elsewhere'])).toMatchObject({
    finishType: 1,
    subgroupSchemasId: 'classes',
    selectGroups: ['k2'],
  });
  // Without groups nothing can be checked, so both ids have to survive classTargets; resolveSchema
  // then finds the schema and drops the unknown one.
  expect(resolveSchema(classTargets(none, ['k2', 'elsewhere']), grouping, { isOver: false })).toMatchObject({
    subgroupSchemasId: 'classes',
    selectGroups: ['k2'],
  });
});

/**
 * Only the fields that these tests need, hence the cast.
 */
const item = (fields: Partial<ResourceNode> = {}) =>
  ({ id: 'n', parent_id: 'r', group_id: 'c', type: QUESTIONS, task_type: 2, ...fields }) as ResourceNode;
const running = { start_time: at(1), end_time: at(5) };
/**
 * Ends at midnight of day 2, some ten hours before now.
 */
const isOver = { start_time: at(1), end_time: at(2) };
/**
 * Being in the list is not enough to be a recipient: the entry with role 4 is dropped from a
 * running task.
 */
const members = [
  { user_id: 's1', role: 1 },
  { user_id: 'left', role: 4 },
] as Member[];
/**
 * The server's types match taskDistributeType for students (1), groups (2) and everybody (3), but
 * classes also arrive as 2. Which of the two is meant follows from the schema that contains the
 * ids.
 */
const given = (assign_to_type: number, ...ids: string[]): TaskDetails => ({
  assign_to_type,
  finish_type: 1,
  detail_tasks: ids.map((assign_to_id) => ({ assign_to_id })),
});

describe('recipients of a published task', () => {
  const toClasses = { taskDistributeType: 4, subgroupSchemasId: 'classes', selectGroups: ['k1'] };
  // The schema of the classes is known here, but its groups are not, so k1 cannot be placed yet.
  const half = { ...grouping, groups: grouping.groups.slice(0, 1) };
  // Ids are filtered only against a list that has loaded, as an empty one would otherwise erase
  // all recipients. A finished task keeps everybody who had it, including those who have left
  // since. Groups come back as t1, t2 although the task names them the other way round.
  test.each([
    [
      'students who are still members',
      given(1, 'left', 's1'),
      { ...grouping, members },
      running,
      { selectMembers: ['s1'] },
    ],
    [
      'all students, while the members are loading',
      given(1, 'left', 's1'),
      { ...grouping, members: [] },
      running,
      { selectMembers: ['left', 's1'] },
    ],
    [
      'all students who had it, once it is over',
      given(1, 'left', 's1'),
      { ...grouping, members },
      isOver,
      { selectMembers: ['left', 's1'] },
    ],
    [
      'groups of a schema, without deleted ones',
      given(2, 'gone', 't2', 't1'),
      { ...grouping, members },
      running,
      { taskDistributeType: 2, subgroupSchemasId: 'teams', selectGroups: ['t1', 't2'] },
    ],
    ['classes, even if the task lacks the flag for it', given(2, 'k1'), { ...grouping, members }, running, toClasses],
    [
      'groups that are still loading',
      given(2, 'k1'),
      { ...half, members },
      running,
      { taskDistributeType: 2, subgroupSchemasId: '', selectGroups: ['k1'] },
    ],
    ['everybody', given(3, 'c'), { ...grouping, members }, running, { taskDistributeType: 3, selectGroups: [] }],
  ])('%s', (_, details, course, times, expected) => {
    const { settings, saved } = openPublished(item(times), details, course, now);
    expect(settings).toMatchObject(expected);
    // Saved has to go through the same clean-up as the settings; otherwise just opening the task
    // would look like a change of its recipients.
    expect(saved).toMatchObject(expected);
  });

  test('the schema is found once the groups have loaded', () => {
    const { settings } = openPublished(item(running), given(2, 'k1'), { ...none, members }, now);
    // An attempt that comes too early must leave the id alone, so that the next one can still find
    // its schema.
    expect(resolveSchema(settings, half, { isOver: false })).toMatchObject({
      selectGroups: ['k1'],
      subgroupSchemasId: '',
    });
    expect(resolveSchema(settings, grouping, { isOver: false })).toMatchObject(toClasses);
  });
});

test('the end of a task wins over that of its stale resource', () => {
  // The resource says day 5, the task itself day 9.
  const { saved } = openPublished(item(running), { ...given(3, 'c'), end_time: at(9) }, { ...none, members }, now);
  expect(saved?.endDate).toBe(at(9));
});

test('settings that a paper lacks get defaults, which do not count as saved', () => {
  const publish_record = {
    repetition_num: 2,
    answer_visible: 3,
    answer_visible_time: at(6),
    is_limit_time: 2,
    limit_time: 30,
  };
  const paper: Paper = { questions: [], publish_record };
  const { settings, saved } = openPublished(item(running), given(3, 'c'), { ...grouping, members }, now, paper);
  // The record counts repetitions and the form counts attempts, so repetition_num 2 becomes
  // repeatTime 3. In is_limit_time, 2 means yes.
  const told = { repeatTime: 3, reviewType: 3, intervalDate: at(6), isLimitTime: true, limitTime: 30, endDate: at(5) };
  expect(settings).toMatchObject({ ...told, markMode: 1 });
  expect(saved).toMatchObject(told);
  expect(hasChanges('basic', saved ?? {}, settings)).toBe(false);
  // The paper says nothing about marking. The form shows markMode 1, but since saved lacks it,
  // this section still counts as changed.
  expect(hasChanges('mark', saved ?? {}, settings)).toBe(true);
});

describe('requests', () => {
  const toClass = { taskDistributeType: 4, subgroupSchemasId: 'classes', selectGroups: ['k1', 'k2'], finishType: 1 };
  const asClass = { assign_to_type: 2, finish_type: 1, group_id: 'c' };

  // Type 6 names its node in activity_node_id, type 1 in a list. Classes and groups are both sent
  // as assign_to_type 2, and is_class_task tells them apart; it belongs only to the requests of
  // type 6 here.
  test.each([
    [6, toClass, { assign_to_ids: 'k1,k2', assign_to_type: 2, activity_node_id: 'n', is_class_task: true }],
    [6, { taskDistributeType: 2, selectGroups: ['t1'] }, { assign_to_type: 2, is_class_task: false }],
    [1, { taskDistributeType: 1, selectMembers: ['s1', 's2'] }, { assign_to_ids: 's1,s2', activity_node_ids: ['n'] }],
    [1, {}, { assign_to_ids: 'c', assign_to_type: 3, is_allow_after_submitted: false, isPublished: true }],
  ])('for a task of type %i', (taskType, change, expected) => {
    const sent = getPutTaskInfo(item({ published: 1 }), { ...questions, taskType, ...change });
    expect(sent).toMatchObject(expected);
    // toMatchObject ignores additional fields, so the absence of the flag needs a check of its
    // own.
    expect('is_class_task' in sent).toBe('is_class_task' in expected);
  });

  test('for question sets', () => {
    const settings = { ...questions, ...toClass, repeatTime: 1, isLimitTime: true };
    // One attempt means no repetition: repetition_num is repeatTime minus 1, the reverse of what
    // opening a paper does.
    const once = { repetition: 1, repetition_num: 0, show_standard_answer: 2, answer_visible: 4 };
    expect(getPutQuesTaskInfo(item(), settings)).toMatchObject({
      ...asClass,
      assign_to_ids: 'k1,k2',
      push_paper: { ...once, is_limit_time: 2, limit_time: 120, delayed: 2 },
      mark_mode: 1,
    });
    // The same settings with classes as recipients and a weight for marks: the quick request goes
    // to the whole course all the same, and the weight is sent as 0.
    const quick = getQuickQuesTaskInfo(item(), { ...settings, markWeight: 10 });
    expect(quick).toMatchObject({ assign_to_ids: 'c', assign_to_type: 3, un_assess_down_weight: 0 });
    expect(quick).not.toHaveProperty('mark_mode');
    expect(quick.push_paper).not.toHaveProperty('limit_time');
  });

  // These bodies are compared with toEqual, so a single additional field fails the test.
  test('for a MOOC, with only the fields that its server accepts', () => {
    const period = { start_time: questions.startDate, end_time: questions.endDate };
    const everybody = { assign_to_ids: 'c', assign_to_type: 3, group_id: 'c', course_type: 2, notice: 2 };
    const results = {
      answer_visible: 4,
      answer_visible_time: questions.intervalDate,
      repetition: 2,
      repetition_num: 1,
    };
    const node_task_type = { node_id: 'n', task_type: 2 };
    const discussion = newSettings(DISCUSSION, now);
    // finish_type does not come from the settings, as a new discussion has finishType 1 and still
    // sends 2. It is taken from the node, as the next request shows with 1, and is 2 if the node
    // has none.
    expect(moocWire.task(item(), discussion)).toEqual({
      ...everybody,
      ...period,
      finish_type: 2,
      task_type: 6,
      activity_node_id: 'n',
      isPublished: false,
    });
    expect(moocWire.task(item({ published: 1, finish_type: 1 }), { ...questions, taskType: 1 })).toEqual({
      ...everybody,
      ...period,
      finish_type: 1,
      task_type: 1,
      activity_node_ids: ['n'],
      isPublished: true,
    });
    // Publishing sends delayed along with the results, whereas the update of the basic section
    // below leaves it out.
    expect(moocWire.questions(item(), questions)).toEqual({
      ...everybody,
      ...period,
      finish_type: 2,
      task_type: 2,
      activity_node_id: 'n',
      push_paper: { ...results, delayed: 2 },
      mark_mode: 1,
    });
    expect(moocWire.basic(item(), questions).payload).toEqual({
      ...period,
      group_id: 'c',
      node_task_type,
      push_paper: results,
    });
    expect(moocWire.mark(item(), questions).payload).toEqual({ group_id: 'c', node_task_type, mark_mode: 1 });
  });

  test('for a section, whose settings then count as saved', () => {
    const settings = { ...questions, ...toClass };
    const node_task_type = { node_id: 'n', task_type: 2 };
    const assign = getUpdateQuesTaskAssign(item(), settings);
    // An update takes the ids as a list, while publishing joins them with commas.
    expect(assign.payload).toEqual({ ...asClass, assign_to_ids: ['k1', 'k2'], node_task_type });
    // The update holds what the request has saved, in the form's own terms. Merged into saved, it
    // leaves the section without changes.
    expect(hasChanges('assign', assign.update, settings)).toBe(false);
    const basic = getUpdateQuesTaskBasic(item(), settings);
    expect(basic.payload.push_paper).not.toHaveProperty('delayed');
    expect(hasChanges('basic', basic.update, settings)).toBe(false);
  });
});
