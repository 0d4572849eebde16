/*
 * Runs `request` and the endpoints built on it against a test school, and checks what reaches the
 * user, the token store and the server. Most cases sign in, make the school refuse, drop or delay
 * a path, send something, and then compare the answer with the toast, `session.isLogin`, the
 * stored tokens and the number of calls to `oauth2/token`. That number matters as much as the
 * answer, since parallel or repeated refusals must not each cost a refresh.
 */
import { reloadAppAsync } from 'expo';
import { HomeActions } from '#/actions';
import type { Course, DocumentNode, Subgroup } from '#/domain/records';
import { storage } from '#/platform/storage';
import { whileWaiting } from '#/session/sending';
import { dispatch, readState, session } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { startAs, startFlows, waitForIdle, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { shortenRetries, shortenTimeouts } from '../../test/timers';
import { buriedFront } from './analytics';
import { HomeApi, MessageApi, QMApi } from './api';
import { onStale } from './connectivity';
import { getApiPrefix } from './prefix';
import { inBackground, type RequestHeaders, refreshTokens, request, whileLoading } from './request';

const TEACHER = '13800000001';
/**
 * Has to equal the reason in `endSession` character for character: the tests compare the whole
 * toast with it.
 */
const ENDED = '登录已失效或账号在其他移动设备上登录，请重新登录';
const UNREACHABLE = '网络请求失败，请检查网络！';
/**
 * The tests read an empty string as "no toast was shown".
 */
const toast = () => readState(({ home }) => home.remindSetting.content);
const tokens = async () => [await storage.get('access_token'), await storage.get('refresh_token')];
/**
 * All six start before the first answer arrives, so they can meet the same expired token together.
 */
const sendParallel = () =>
  Promise.all([1, 2, 3, 1, 2, 3].map((time_flag) => HomeApi.queryTeacherGroups({ time_flag })));

// The first refusal sets `refreshing`, and the others wait for that same promise. One that is
// refused later finds a different token in the storage and retries with it, without a refresh.
test('parallel requests with an expired token share one refresh and succeed', async () => {
  await startAs(TEACHER);
  const before = await tokens();
  await school.tokens(TEACHER, 'expired');

  expect((await sendParallel()).map((answer) => answer?.success)).toEqual(Array(6).fill(true));
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  expect(session.isLogin).toBe(true);
  expect(toast()).toBe('');
  // `requestTokens` sets "1" before it asks, and `handleBody` sets "0" together with the new pair.
  // A "1" left behind would make the next refusal end the sign-in.
  expect(await storage.get('refresh_token_state')).toBe('0');
  for (const token of await tokens()) expect([...before, null]).not.toContain(token);
});

// Each row has to count as lost under `isServerError`, which the refresh passes as `isLost`. With
// the default `isBroken`, the rows that have `success` in their body would pass for an answer of
// the server, and the sign-in would end.
test.each([
  { drop: true },
  { status: 500, body: { error: 'server_error' } },
  { status: 500, body: { success: false, code: 500, message: '服务器内部错误' } },
  { status: 200, body: { success: false, code: 500, message: '服务器内部错误' } },
  { status: 429, body: {} },
])('a failed token refresh does not sign the user out: %j', async (trouble) => {
  await startAs(TEACHER);
  await school.tokens(TEACHER, 'expired');
  await school.fail('oauth2/token', trouble);
  // A request that is refused only after the refresh has failed may start another one.
  expect(await sendParallel()).toContain(undefined);
  expect(session.isLogin).toBe(true);
  // Works because a lost refresh puts `refresh_token_state` back to "0". If it stayed at "1", this
  // request would get no new token and sign the user out.
  expect((await HomeApi.queryTeacherGroups({ time_flag: 1 }))?.success).toBe(true);
});

test('a failed token refresh is retried, and then screens reload', async () => {
  shortenRetries();
  await startAs(TEACHER);
  await school.tokens(TEACHER, 'expired');
  // The refresh is a POST, so `request` doesn't repeat it; only `retryRefresh` does. Three
  // failures are the first attempt and two retries, and the third retry succeeds: four calls in
  // all.
  await school.fail('oauth2/token', { status: 502, body: '<html>', times: 3 });
  const reload = jest.fn();
  const unsubscribe = onStale(reload);
  expect(await HomeApi.queryTeacherGroups({ time_flag: 1 })).toBeUndefined();
  await waitUntil(async () => (await school.requests('oauth2/token')).length === 4);
  // `retryRefresh` calls `markStale` only after a refresh has been answered, so this may come a
  // little later than the fourth call.
  await waitUntil(() => reload.mock.calls.length);
  unsubscribe();
  expect(toast()).toBe('');
});

// The delay holds the response back until `loginOut` has run. The caller still gets the new pair,
// but `handleBody` stores it only while `session.isLogin` is true; otherwise the sign-out would be
// undone in the storage.
test('a token refresh that ends after the sign-out stores no tokens', async () => {
  await startAs(TEACHER);
  await school.delay('oauth2/token', 100);
  const refresh = refreshTokens();
  await waitUntil(async () => (await school.requests('oauth2/token')).length);
  loginOut();
  expect(await refresh).toHaveProperty('access_token');
  expect(await tokens()).toEqual([null, null]);
});

test('a refused new token signs the user out without another refresh', async () => {
  await startAs(TEACHER);
  // Two refusals: one for the old token, one for the retry with the new token.
  await school.fail('group/teacher/groups', { status: 401, body: {}, times: 2 });
  // `whileLoading` matters here: after a refused retry, the sign-in ends only if the failure is
  // told to the user. A bare query would be told "nothing" and leave the user signed in.
  expect(await whileLoading(() => HomeApi.queryTeacherGroups({ time_flag: 1 }))).toBeUndefined();
  expect(toast()).toBe(ENDED);
  expect(await school.requests('oauth2/token')).toHaveLength(1);
});

test('a service that refuses every token ends no sign-in, and costs one refresh, if nobody waits for it', async () => {
  await startAs(TEACHER);
  // Four refusals last for three calls. The first call uses two, before and after its refresh; the
  // other two use one each, since `refusedRequests` then knows the request and no new token is
  // sought.
  await school.fail('un_read_count', { status: 401, body: {}, times: 4 });
  const count = () => inBackground(() => MessageApi.msgUnReadCount());
  for (let time = 0; time < 3; time++) expect(await count()).toBeUndefined();
  expect(session.isLogin).toBe(true);
  expect(await school.requests('oauth2/token')).toHaveLength(1);

  // A success removes the request from `refusedRequests`. Only then can the same background call
  // refresh an expired token again, or end a revoked sign-in as below.
  expect((await count())?.success).toBe(true);
  await school.tokens(TEACHER, 'expired');
  expect((await count())?.success).toBe(true);
  // Now the refresh is refused as well, so there is no new token to blame the service for. The
  // sign-in ends with a toast even though the call runs in the background.
  await school.tokens(TEACHER, 'revoked');
  await count();
  expect(toast()).toBe(ENDED);
});

// Each row gives the title, the trouble, the expected answer and the toast. A body that can be
// read and isn't broken goes back to the caller even with an error status, as for 404; a lost one
// becomes `undefined`.
test.each([
  ['code 401 without `success` is an expired sign-in', { body: { code: 401, msg: '' } }, undefined, ENDED],
  [
    'an error status with an unknown body shows a toast',
    { status: 404, body: { status: 404 } },
    { status: 404 },
    UNREACHABLE,
  ],
  [
    'a server error without a reason counts as no response',
    { status: 500, body: { error: '' } },
    undefined,
    UNREACHABLE,
  ],
  ['a gateway error shows a toast', { status: 502, body: '<html>' }, undefined, UNREACHABLE],
  [
    'the page of a captive portal counts as no response, whatever its status',
    { status: 200, body: '<html>' },
    undefined,
    UNREACHABLE,
  ],
  ['a broken connection shows a toast', { drop: true }, undefined, UNREACHABLE],
])('%s', async (_, trouble, answer, text) => {
  await startAs(TEACHER);
  await school.fail('learnLength/learnRecord', trouble);
  // A POST is told "everything" and is not sent again, so a single trouble shows its toast at
  // once.
  expect(await request('POST', `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`, {})).toEqual(answer);
  expect(toast()).toBe(text);
  expect(session.isLogin).toBe(text !== ENDED);
});

test('only a GET and analytics fail without a toast', async () => {
  await startAs(TEACHER);
  for (const trouble of [{ drop: true }, { status: 503, body: '<html>' }]) {
    await school.fail('group/teacher/groups', trouble);
    await HomeApi.queryTeacherGroups({ time_flag: 1 });
  }
  // Nothing is expected to listen on this port, so what goes to `lrsApi` can't connect.
  session.school_api = { ...session.school_api, lrsApi: 'http://localhost:1/' };
  buriedFront('video', {});
  // `buriedFront` is not awaited: without this, the toast would be checked before the failure has
  // come back.
  await waitForIdle();
  expect(toast()).toBe('');

  session.school_api = { ...session.school_api, lrsApi: '' };
  // The counterpart: a POST that isn't analytics does show the toast, so the silence above is not
  // due to a toast that never appears.
  await school.fail('learnLength/learnRecord', { drop: true });
  await request('POST', `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`, {});
  expect(toast()).toBe(UNREACHABLE);
});

test.each([
  ['user waits for it', whileWaiting],
  ['screen loads it', whileLoading],
])('a request that takes too long times out, with a toast only if the %s', async (_, load) => {
  await startAs(TEACHER);
  // 10,000 is the limit `request` sets for one attempt. Cut to 100, it ends before the delays of
  // 300 below.
  shortenTimeouts(10_000, 100);
  await school.delay('front', 300);
  // Three delays for three queries: a timeout is not retried, unlike a broken connection, so each
  // query uses up one.
  await school.delay('group/teacher/groups', 300, 3);
  const query = () => HomeApi.queryTeacherGroups({ time_flag: 1 });
  buriedFront('video', {});
  expect(await query()).toBeUndefined();
  // The background wins over a loading screen or a waiting user, because `toldOf` checks it first.
  expect(await inBackground(() => load(query))).toBeUndefined();
  expect(toast()).toBe('');
  expect(await load(query)).toBeUndefined();
  expect(toast()).toBe('网络连接超时！');
});

// A refusal is logged in `handleBody` and a loss in the `catch` of `request`. Both write `name`,
// which ends before the "?", so the phone number in this query must not appear in either.
test('the query of a request stays out of the log, whether it is refused or lost', async () => {
  await startAs(TEACHER);
  const log = jest.spyOn(console, 'debug');
  const address = `${getApiPrefix('baseApi_inner')}group/teacher/groups?phone=${TEACHER}`;
  await school.fail('group/teacher/groups', { body: { success: false, code: 50001 } });
  await request('GET', address);
  await school.fail('group/teacher/groups', { drop: true });
  await request('GET', address);
  expect(log).toHaveBeenCalledTimes(2);
  expect(String(log.mock.calls)).not.toContain(TEACHER);
});

// An `Authorization` header of the caller's own makes `asUser` false. The 401 then goes back as an
// ordinary refusal, whether it is the HTTP status or only the `code` in the body, and neither a
// refresh nor a sign-out follows.
test("a refused request with another user's token signs nobody out", async () => {
  await startAs(TEACHER);
  const answer = await QMApi.getUserInfo(undefined, { Authorization: 'Bearer of-somebody-else' });
  expect(answer).toMatchObject({ success: false, code: 401 });
  await school.fail('verifyPhoneCode', { body: { code: 401, msg: '验证码错误' } });
  // "Bearer null" is a non-empty header, so it counts as the caller's own, too.
  const code = await QMApi.verifyPhoneCode({ code: '1', phone: '2' }, { Authorization: 'Bearer null' });
  expect(code).toEqual({ success: false, code: 401, message: '验证码错误' });
  expect(session.isLogin).toBe(true);
  expect(await school.requests('oauth2/token')).toHaveLength(0);
});

test("another host gets none of the user's tokens, and can't replace them", async () => {
  await startAs(TEACHER);
  session.access_group_token = 'visitor';
  const before = await tokens();
  // The body looks like a new pair of tokens. `handleBody` would store it if it came from an
  // address of the school.
  await school.fail('app-college-list', { body: { access_token: 'a', refresh_token: 'b' } });
  // The same test server under another host name: it still records the request, but the app must
  // treat it as foreign.
  const elsewhere = school.address.replace('localhost', '127.0.0.1');
  await request('GET', `${elsewhere}/static/app-college-list/all`);

  const [received] = await school.requests('app-college-list');
  const names = Object.keys(received?.headers ?? {});
  // Proves that headers were recorded at all; without them, the empty list below would show
  // nothing.
  expect(names).toContain('user-agent');
  expect(names.filter((name) => ['authorization', 'x-course-access'].includes(name))).toEqual([]);
  expect(await tokens()).toEqual(before);
});

describe('every request', () => {
  // Sends one body with a number, a space and "&", `null` and `undefined`, so that the encodings
  // can be compared, and returns what the school received last.
  const sent = async (ownHeaders?: RequestHeaders) => {
    await request(
      'POST',
      `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`,
      { a: 1, b: '二 &', c: null, d: undefined },
      ownHeaders,
    );
    return (await school.requests('learnLength/learnRecord')).at(-1);
  };

  // Nobody is signed in, so the missing token is written out as "Bearer null". The names are
  // compared in lower case, as they are recorded: `schoolId` becomes `schoolid`.
  test('has its headers and a JSON body', async () => {
    await startFlows();
    session.access_group_token = 'visitor';
    expect(await sent({ schoolId: '7' })).toMatchObject({
      body: { a: 1, b: '二 &', c: null },
      headers: {
        authorization: 'Bearer null',
        'content-type': 'application/json; charset=utf-8',
        'user-agent': 'orvia_mobile',
        'x-course-access': 'visitor',
        schoolid: '7',
        referer: 'other',
      },
    });
    // `request` reads the token from the storage each time, so a new one counts from the next
    // request on.
    await storage.set({ access_token: 'mine' });
    expect((await sent())?.headers.authorization).toBe('Bearer mine');
  });

  test('can send a form instead of JSON', async () => {
    await startFlows();
    const form = { 'Content-Type': 'application/x-www-form-urlencoded' };
    // As a form, values become strings and `null` becomes empty, whereas JSON keeps the number and
    // the `null`. `undefined` is left out.
    expect((await sent(form))?.body).toEqual({ a: '1', b: '二 &', c: '' });
  });

  test('says in its Referer where the user works', async () => {
    await startFlows();
    const referer = async () => (await sent())?.headers.referer;
    dispatch(
      HomeActions.setDocuments({
        method: 'get',
        data: [
          { id: 'disk', parent_id: '1' },
          { id: 'd', parent_id: 'disk' },
        ] as DocumentNode[],
      }),
    );
    expect(await referer()).toBe('mynote');
    // The documents are still loaded, but an open course takes precedence over them.
    dispatch(HomeActions.setCourse({ id: 'math' } as Course));
    expect(await referer()).toBe('mycourse/math');
    // The schema comes before the sub-group in the path: "s", then "g".
    dispatch(HomeActions.setCurrentSubGroup({ id: 'g', subgroup_schemas_id: 's' } as Subgroup));
    expect(await referer()).toBe('mycourse/math/subgroup/s/g');
  });
});

// The last test, since what the app remembers of refusals ends with the restart after a sign-out.
test('a revoked sign-in signs the user out once, with a toast', async () => {
  shortenTimeouts(300);
  // Sign-outs in earlier tests may have restarted the app, and those calls would be counted below.
  jest.mocked(reloadAppAsync).mockClear();
  await startAs(TEACHER);
  await school.tokens(TEACHER, 'revoked');

  expect(await sendParallel()).toEqual(Array(6).fill(undefined));
  expect(toast()).toBe(ENDED);
  expect(session.isLogin).toBe(false);
  expect(await tokens()).toEqual([null, null]);
  // A refused refresh leaves `refresh_token_state` at "1", so requests refused later don't ask
  // again. `endSession` returns early once `session.isLogin` is false, which keeps six refusals to
  // one sign-out.
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  await waitForIdle();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
});
