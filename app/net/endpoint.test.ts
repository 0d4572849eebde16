/*
 * Calls endpoints against the test school and checks what the caller gets back, which toast the
 * user sees and whether screens are told to reload. A test first sets the response of one path
 * with `school.fail`, then calls the endpoint, and only then reads the toast from the session
 * state. The wrappers `withSpinner`, `whileLoading` and `inBackground` decide who hears of a
 * failure, so the same endpoint appears under several of them with different results.
 */
import { UNREACHABLE, withSpinner } from '#/feedback/toast';
import { readState } from '#/session/session';
import { startAs, waitForIdle } from '../../test/app';
import { school } from '../../test/school';
import { fixRandom, holdTimeouts } from '../../test/timers';
import { HomeApi, QMApi } from './api';
import { onStale } from './connectivity';
import { inBackground, whileLoading } from './request';

/**
 * The list is cleared before `startAs`, so a warning during the start would still be in it and
 * break the test that compares the whole list.
 */
const warnings = jest.spyOn(console, 'warn').mockImplementation(() => undefined);
beforeEach(async () => {
  warnings.mockClear();
  await startAs('13800000001');
});
/**
 * `school.fail` sets up accepted responses too: it takes whatever body the path should answer
 * with.
 */
const answers = (path: string, data: unknown) => school.fail(path, { body: { success: true, data } });

test('an invalid field is dropped, and the log names it without its value', async () => {
  // The number 7 is read as text and the text '2' as a number. `teachers: null` disappears without
  // a warning, while the object in `name` is dropped with one.
  await answers('group/teacher/groups', [{ id: 7, name: { secret: 'x' }, teachers: null, lock: '2' }]);
  const answer = await HomeApi.queryTeacherGroups({ time_flag: 1 });
  expect(JSON.stringify(answer)).toBe('{"success":true,"data":[{"id":"7","lock":2}]}');
  expect(warnings.mock.calls).toEqual([['Odd data from group/teacher/groups: name is a object']]);
});

/**
 * `teaching` can't do without its data, `running` is a query that can, and `renaming` is a change.
 * The reader treats rejected data differently for each of them.
 */
const teaching = () => HomeApi.queryTeacherGroups({ time_flag: 1 });
const running = () => HomeApi.getOpenCourse({ group_id: 'math', is_in_course: 1 });
const renaming = () => HomeApi.updateDocument({ node_id: 'plan', name: '计划' });
const nothing = { success: true, data: undefined };
// For `running`, 'none' is data that can't be read, so the response counts as lost, whereas null
// and {} merely mean that there is none. For `renaming`, 'done' can't be read either, but the
// change stays accepted, as only a GET loses its response this way.
test.each([
  ['a list that is null is no response', 'group/teacher/groups', teaching, null, undefined],
  ['a list of invalid entries is no response', 'group/teacher/groups', teaching, [{}], undefined],
  ['optional data may be missing', 'getOpenCourse', running, null, nothing],
  ['optional data may be empty', 'getOpenCourse', running, {}, nothing],
  ['optional data that is invalid is no response', 'getOpenCourse', running, 'none', undefined],
  ['an accepted change with invalid data stays accepted', 'updateNode', renaming, 'done', nothing],
])('%s', async (_, path, ask, data, expected) => {
  await answers(path, data);
  expect(await ask()).toEqual(expected);
});

/**
 * This is the bare response body, so the rows below can spread it and swap the code. Code 50001 is
 * a known one and decides the text of the toast.
 */
const refusal = { success: false, code: 50001, message: '' };
const toast = () => readState(({ home }) => home.remindSetting.content);
const leaving = () => QMApi.deleteUserSchool(['site']);
const menus = () => QMApi.querySiteDynamicMenuList({ siteId: 'site', type: 1 });
const GROUPS = 'group/teacher/groups';
const MENUS = 'queryOneSiteDynamicMenuList';
// With `success: false` the text is looked up by code, whatever the HTTP status. A body without
// `success`, as `leaving` gets, has its `msg` shown untranslated. In the last row `inBackground`
// wins over the spinner around it.
test.each([
  ['a refusal shows its reason', GROUPS, teaching, { body: refusal }, '没有权限。'],
  ['a silent code shows none', GROUPS, teaching, { body: { ...refusal, code: 200 } }, ''],
  ['an error status changes nothing', GROUPS, teaching, { status: 500, body: refusal }, '没有权限。'],
  ['code 401 is a missing permission here', GROUPS, teaching, { body: { ...refusal, code: 401 } }, '无访问权限。'],
  [
    'the course platform has its own words',
    'deleteUserSchool',
    leaving,
    { body: { code: 500, msg: '没有加入该学校' } },
    '没有加入该学校',
  ],
  ['a request that nobody waits for is silent', MENUS, menus, { body: { code: 500, msg: '没有菜单' } }, ''],
  ['so is one in the background', GROUPS, () => inBackground(teaching), { body: refusal }, ''],
])('%s', async (_, path, ask, trouble, text) => {
  await school.fail(path, trouble);
  // A refusal must reach the caller as an answer with `success: false`; undefined would mean that
  // no answer came.
  expect(await withSpinner<unknown>(ask)).toHaveProperty('success', false);
  expect(toast()).toBe(text);
});

const collecting = () => QMApi.groupCollect({ siteId: 'site-math', status: true });
// No spinner surrounds these calls, yet the toast comes, because a change tells of its loss by
// itself. The 404 body has neither `success`, `code` nor `message`, so the caller gets no answer
// from it.
test.each([
  ['a lost change', { drop: true }],
  ['an error without a reason', { status: 404, body: { error: 'Error' } }],
])('%s counts as no response, and shows a toast', async (_, trouble) => {
  await school.fail('enshrine', trouble);
  expect(await collecting()).toBeUndefined();
  expect(toast()).toBe(UNREACHABLE);
});

/** Work of several steps, of which the second may fail. */
const inSteps = async () => {
  // Only the path of `teaching` is made to fail. It is called after an await, which shows that a
  // wrapper still holds for later steps.
  await running();
  return teaching();
};
const lost = { drop: true };
const refused = { body: refusal };
const invalid = { body: { success: true, data: null } };
// A spinner reports lost, unreadable and refused answers alike, `whileLoading` only refusals, and
// a bare call nothing. `inBackground` silences just the work inside it: in the last row `teaching`
// runs after that has ended, so the spinner counts again.
test.each<[string, () => Promise<unknown>, object, string]>([
  ['the user hears when no answer comes for what they wait for', () => withSpinner(inSteps), lost, UNREACHABLE],
  ['so they do for an answer that makes no sense', () => withSpinner(inSteps), invalid, UNREACHABLE],
  ['screens show by themselves what is missing', () => whileLoading(inSteps), lost, ''],
  ['and toasts why the server refuses', () => whileLoading(inSteps), refused, '没有权限。'],
  ['what the app asks for by itself is silent', inSteps, refused, ''],
  ['also while the user waits for something else', () => withSpinner(() => inBackground(teaching)), lost, ''],
  ['whatever is wrong with the answer', () => withSpinner(() => inBackground(teaching)), invalid, ''],
  [
    'after a look in the background, the user waits again',
    () => withSpinner(() => inBackground(running).then(teaching)),
    lost,
    UNREACHABLE,
  ],
])('%s', async (_, ask, trouble, text) => {
  await school.fail(GROUPS, trouble);
  await ask();
  expect(toast()).toBe(text);
});

describe('on an unreliable network', () => {
  const count = async (path: string) => (await school.requests(path)).length;

  test('a lost GET is sent once more', async () => {
    await school.fail('group/teacher/groups', { drop: true, times: 1 });
    expect(await teaching()).toMatchObject({ success: true });
    // Two drops use up the first request and its single repeat, so the caller gets nothing.
    await school.fail('group/teacher/groups', { drop: true, times: 2 });
    expect(await teaching()).toBeUndefined();
    // Each of the two calls sent a request and one repeat: 2 + 2 = 4.
    expect(await count('group/teacher/groups')).toBe(4);
  });

  // Unlike the outer `refusal`, this one is already wrapped in `body` and goes to `school.fail` as
  // it is.
  const refusal = { body: { success: false, code: 50001, message: '' } };
  const checkIn = () => HomeApi.registerSignCode({ code: '1', check_type: 3 });
  // The last column says whether screens reload: only if the request counts as a change, did not
  // succeed and was not made in the background.
  test.each<[string, string, () => Promise<unknown>, object, boolean]>([
    ['a lost change is sent only once, and screens reload', 'updateNode', renaming, { drop: true }, true],
    ['after a refused change screens reload', 'updateNode', renaming, refusal, true],
    ['after an accepted change nothing reloads', 'updateNode', renaming, { body: { success: true } }, false],
    [
      'after a lost change in the background nothing reloads',
      'updateNode',
      () => inBackground(renaming),
      { drop: true },
      false,
    ],
    ['after the refused change of a whole class nothing reloads', 'register/sign/code', checkIn, refusal, false],
  ])('%s', async (_, path, change, trouble, reloads) => {
    fixRandom();
    const reload = jest.fn();
    const unsubscribe = onStale(reload);
    // Timeouts have to be held before the change is sent, so that those it starts are collected
    // and can be run by hand before the reloads are counted.
    const held = holdTimeouts(300);
    await school.fail(path, trouble);
    await change();
    for (const run of held) run();
    expect(reload).toHaveBeenCalledTimes(reloads ? 1 : 0);
    // Waiting first gives a second request time to show up, so a count of 1 means that the change
    // was not repeated.
    await waitForIdle();
    expect(await count(path)).toBe(1);
    unsubscribe();
  });
});
