import { reloadAppAsync } from 'expo';
import { HomeActions } from '#/actions';
import type { Course, DocumentNode, Subgroup } from '#/domain/records';
import { storage } from '#/platform/storage';
import { dispatch, readState, session } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { startAs, startFlows, waitForIdle, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { shortenRetries, shortenTimeouts } from '../../test/timers';
import { HomeApi, QMApi, SystemApi } from './api';
import { onStale } from './connectivity';
import { getApiPrefix } from './prefix';
import { type Headers, refreshTokens, request } from './request';

const TEACHER = '13800000001';
const ENDED = '登录已失效或账号在其他移动设备上登录，请重新登录';
const UNREACHABLE = '网络请求失败，请检查网络！';
const toast = () => readState(({ home }) => home.remindSetting.content);
const tokens = async () => [await storage.get('access_token'), await storage.get('refresh_token')];
const atOnce = () => Promise.all([1, 2, 3, 1, 2, 3].map((time_flag) => HomeApi.queryTeacherGroups({ time_flag })));

test('many requests at once outlive an expired token, which one of them renews for all', async () => {
  await startAs(TEACHER);
  const before = await tokens();
  await school.tokens(TEACHER, 'expired');

  expect((await atOnce()).map((answer) => answer?.success)).toEqual(Array(6).fill(true));
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  expect(session.isLogin).toBe(true);
  expect(toast()).toBe('');
  expect(await storage.get('refresh_token_state')).toBe('0');
  for (const token of await tokens()) expect([...before, null]).not.toContain(token);
});

test('a revoked sign-in ends once, and says so', async () => {
  shortenTimeouts(300);
  jest.mocked(reloadAppAsync).mockClear();
  await startAs(TEACHER);
  await school.tokens(TEACHER, 'revoked');

  expect(await atOnce()).toEqual(Array(6).fill(undefined));
  expect(toast()).toBe(ENDED);
  expect(session.isLogin).toBe(false);
  expect(await tokens()).toEqual([null, null]);
  expect(await school.requests('oauth2/token')).toHaveLength(1);
  await waitForIdle();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
});

test.each([{ drop: true }, { status: 500, body: { error: 'server_error' } }, { status: 429, body: {} }])(
  'a renewal that is lost costs nobody the sign-in: %j',
  async (trouble) => {
    await startAs(TEACHER);
    await school.tokens(TEACHER, 'expired');
    await school.fail('oauth2/token', trouble);
    // One that is refused after the renewal has failed may try another.
    expect(await atOnce()).toContain(undefined);
    expect(session.isLogin).toBe(true);
    expect((await HomeApi.queryTeacherGroups({ time_flag: 1 }))?.success).toBe(true);
  },
);

test('after a renewal that was lost, whoever went without an answer hears when they can ask again', async () => {
  shortenRetries();
  await startAs(TEACHER);
  await school.tokens(TEACHER, 'expired');
  await school.fail('oauth2/token', { status: 502, body: '<html>', times: 3 });
  const askAgain = jest.fn();
  const forget = onStale(askAgain);
  expect(await HomeApi.queryTeacherGroups({ time_flag: 1 })).toBeUndefined();
  await waitUntil(async () => (await school.requests('oauth2/token')).length === 4);
  await waitUntil(() => askAgain.mock.calls.length);
  forget();
  expect(toast()).toBe('');
});

test('a renewal that ends after the sign-out brings nobody back', async () => {
  await startAs(TEACHER);
  await school.delay('oauth2/token', 100);
  const renewal = refreshTokens();
  await waitUntil(async () => (await school.requests('oauth2/token')).length);
  loginOut();
  expect(await renewal).toHaveProperty('access_token');
  expect(await tokens()).toEqual([null, null]);
});

test('a new token that is refused too ends the sign-in without another renewal', async () => {
  await startAs(TEACHER);
  await school.fail('group/teacher/groups', { status: 401, body: {}, times: 2 });
  expect(await HomeApi.queryTeacherGroups({ time_flag: 1 })).toBeUndefined();
  expect(toast()).toBe(ENDED);
  expect(await school.requests('oauth2/token')).toHaveLength(1);
});

const refusal = { success: false, code: 50001, message: '' };
test.each([
  ['a refusal tells its reason', { body: refusal }, refusal, '没有权限。'],
  ['one that asks for silence gets it', { body: { ...refusal, code: 200 } }, { ...refusal, code: 200 }, ''],
  ['an error status with an answer is read like any other', { status: 500, body: refusal }, refusal, '没有权限。'],
  [
    'a refused right is no refused sign-in',
    { body: { ...refusal, code: 401 } },
    { ...refusal, code: 401 },
    '无访问权限。',
  ],
  ['a refused sign-in may also stand in the body', { body: { code: 401, msg: '' } }, undefined, ENDED],
  [
    'an error that is not in the words of the school is told',
    { status: 404, body: { status: 404 } },
    { status: 404 },
    UNREACHABLE,
  ],
  ['an error that gives no reason is an outage', { status: 500, body: { error: '' } }, undefined, UNREACHABLE],
  ['an outage is told', { status: 502, body: '<html>' }, undefined, UNREACHABLE],
  ["so is a network's own page, whatever its status", { status: 200, body: '<html>' }, undefined, UNREACHABLE],
  ['and a broken line', { drop: true }, undefined, UNREACHABLE],
])('%s', async (_, trouble, answer, text) => {
  await startAs(TEACHER);
  await school.fail('learnLength/learnRecord', trouble);
  expect(await request('POST', `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`, {})).toEqual(answer);
  expect(toast()).toBe(text);
  expect(session.isLogin).toBe(text !== ENDED);
});

test('the network fails in silence only while data is being read, and for analytics', async () => {
  await startAs(TEACHER);
  for (const trouble of [{ drop: true }, { status: 503, body: '<html>' }]) {
    await school.fail('group/teacher/groups', trouble);
    await HomeApi.queryTeacherGroups({ time_flag: 1 });
  }
  session.school_api = { ...session.school_api, lrsApi: 'http://localhost:1/' };
  await SystemApi.buriedFront({ type: 'video', params: {} });
  expect(toast()).toBe('');

  session.school_api = { ...session.school_api, lrsApi: '' };
  await school.fail('learnLength/learnRecord', { drop: true });
  await request('POST', `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`, {});
  expect(toast()).toBe(UNREACHABLE);
});

test('an answer that takes too long is given up; only analytics do so in silence', async () => {
  await startAs(TEACHER);
  shortenTimeouts(10_000, 100);
  await school.delay('front', 300);
  await school.delay('group/teacher/groups', 300);
  expect(await SystemApi.buriedFront({ type: 'video', params: {} })).toBeUndefined();
  expect(toast()).toBe('');
  expect(await HomeApi.queryTeacherGroups({ time_flag: 1 })).toBeUndefined();
  expect(toast()).toBe('网络连接超时！');
});

test('what a request asks for stays out of the log, whether it is refused or lost', async () => {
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

test('who speaks for somebody else hears the refusal, and nobody is signed out', async () => {
  await startAs(TEACHER);
  const answer = await QMApi.getUserInfo(undefined, { Authorization: 'Bearer of-somebody-else' });
  expect(answer).toMatchObject({ success: false, code: 401 });
  await school.fail('verifyPhoneCode', { body: { code: 401, msg: '验证码错误' } });
  const code = await QMApi.verifyPhoneCode({ code: '1', phone: '2' }, { Authorization: 'Bearer null' });
  expect(code).toEqual({ success: false, code: 401, message: '验证码错误' });
  expect(session.isLogin).toBe(true);
  expect(await school.requests('oauth2/token')).toHaveLength(0);
});

test("another host gets none of the user's tokens, and can't replace them", async () => {
  await startAs(TEACHER);
  session.access_group_token = 'visitor';
  const before = await tokens();
  await school.fail('app-college-list', { body: { access_token: 'a', refresh_token: 'b' } });
  const elsewhere = school.address.replace('localhost', '127.0.0.1');
  await request('GET', `${elsewhere}/static/app-college-list/all`);

  const [asked] = await school.requests('app-college-list');
  const names = Object.keys(asked?.headers ?? {});
  expect(names).toContain('user-agent');
  expect(names.filter((name) => ['authorization', 'x-course-access'].includes(name))).toEqual([]);
  expect(await tokens()).toEqual(before);
});

describe('every request says', () => {
  const sent = async (own?: Headers) => {
    await request(
      'POST',
      `${getApiPrefix('baseApi_inner')}learnLength/learnRecord`,
      { a: 1, b: '二 &', c: null, d: undefined },
      own,
    );
    return (await school.requests('learnLength/learnRecord')).at(-1);
  };

  test('who asks, and as a JSON record what for', async () => {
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
    await storage.set({ access_token: 'mine' });
    expect((await sent())?.headers.authorization).toBe('Bearer mine');
  });

  test('the same as a form, where the service wants one', async () => {
    await startFlows();
    const form = { 'Content-Type': 'application/x-www-form-urlencoded' };
    expect((await sent(form))?.body).toEqual({ a: '1', b: '二 &', c: '' });
  });

  test('where the user works', async () => {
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
    dispatch(HomeActions.setCourse({ id: 'math' } as Course));
    expect(await referer()).toBe('mycourse/math');
    dispatch(HomeActions.setCurrentSubGroup({ id: 'g', subgroup_schemas_id: 's' } as Subgroup));
    expect(await referer()).toBe('mycourse/math/subgroup/s/g');
  });
});
