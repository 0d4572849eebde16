import { confirmLeave } from '#/feedback/dialog';
import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { measureClockSkew } from '#/platform/clock';
import { settings } from '#/platform/settings';
import { storage } from '#/platform/storage';
import { backoffDelay, wait } from '#/platform/wait';
import { withWindowLock } from '#/platform/windows';
import { countRunning, isUserWaiting, unsavedPrompts } from '#/session/sending';
import { session } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { notifyTokensRefreshed } from '#/session/tokenRefresh';
import { markStale, recheckConnection } from './connectivity';
import { getApiPrefix, isSchoolAddress } from './prefix';
import { getHeaderReferer } from './referer';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
export type RequestHeaders = Record<string, string>;
export type Body = Record<string, unknown>;

const FORM = 'application/x-www-form-urlencoded';
/** For one attempt, including the body of the response. */
const REQUEST_TIMEOUT_MS = 10_000;

/** Encodes fields for a form or a query: `null` becomes empty, `undefined` is left out. */
const formEncode = (fields: object) =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`)
    .join('&');

export const withQuery = (address: string, fields: object) => {
  const query = formEncode(fields);
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address;
};

type Reply = { status: number; body: Body };
/** Sent by a gateway that could not reach the server. */
const GATEWAY_ERRORS = [502, 503, 504];
const TOO_MANY_REQUESTS = 429;
const isServerError = ({ status, body }: Reply) => status >= 500 || status === TOO_MANY_REQUESTS || body.code === 500;
/** A server error without a reason doesn't say what the server has done: it counts as no response. */
const isBroken = (reply: Reply) =>
  !('success' in reply.body) &&
  (GATEWAY_ERRORS.includes(reply.status) || (isServerError(reply) && !('code' in reply.body)));
class TimedOut extends Error {}
class Unreachable extends Error {}
/** The retry waits for a random part of this: many phones may have lost the same response. */
const MAX_RETRY_DELAY_MS = 1000;

async function exchange(method: Method, address: string, body: unknown, headers: RequestHeaders): Promise<Reply> {
  if (!/^https?:/.test(address)) throw new Unreachable();
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), REQUEST_TIMEOUT_MS);
  try {
    const sent = headers['Content-Type'] === FORM ? formEncode(body as Body) : JSON.stringify(body);
    const sentAt = Date.now();
    const response = await fetch(address, { method, headers, body: sent, signal: abort.signal });
    if (isSchoolAddress(address)) measureClockSkew(response.headers.get('date'), sentAt);
    if (response.status === 401)
      return { status: 401, body: { code: 401, ...(await response.json().catch(() => null)) } };
    const reply = { status: response.status, body: await response.json() };
    if (!reply.body || typeof reply.body !== 'object') throw new Unreachable();
    return reply;
  } catch {
    // Also for the HTML page of a gateway or a captive portal, whatever its status.
    throw abort.signal.aborted ? new TimedOut() : new Unreachable();
  } finally {
    clearTimeout(timer);
  }
}

const headersFor = (address: string, token: string | null, ownHeaders: RequestHeaders): RequestHeaders => ({
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET,POST,OPTIONS',
  'Content-Type': 'application/json; charset=utf-8',
  ...(isSchoolAddress(address) && { Authorization: `Bearer ${token}` }),
  'User-Agent': 'orvia_mobile',
  Referer: getHeaderReferer(),
  ...ownHeaders,
  ...(isSchoolAddress(address) && session.access_group_token && { 'X-Course-Access': session.access_group_token }),
});

let refreshing: Promise<Body | undefined> | undefined;

/**
 * Trades the refresh token for a new pair, which `request` stores. Calls made meanwhile share the response.
 * `refused` is the access token that was no longer accepted, if that is the reason.
 */
export function refreshTokens(refused?: string | null) {
  refreshing ??= withWindowLock(() =>
    // Before the lock is released: a new token that is refused meanwhile needs a refresh of its own.
    requestTokens(refused).finally(() => {
      refreshing = undefined;
    }),
  );
  return refreshing;
}

async function requestTokens(refused?: string | null) {
  const afterRefusal = refused !== undefined;
  if (afterRefusal) {
    // Another window may have refreshed it by now.
    const isCurrent = (await storage.get('access_token')) === refused;
    // "1" until a new pair arrives: a second refusal in a row ends the sign-in.
    if (!isCurrent || (await storage.get('refresh_token_state')) !== '0') return {};
    await storage.set({ refresh_token_state: '1' });
  }
  const refresh_token = await storage.get('refresh_token');
  // The request that needs the new token shows the toast.
  const answer = await inBackground(() =>
    request(
      'POST',
      `${getApiPrefix('baseApi')}oauth2/token`,
      { grant_type: 'refresh_token', refresh_token },
      { 'Content-Type': FORM, Authorization: `Basic ${settings.oauthClient}` },
      // A refusal ends the sign-in; a server error is none, whatever its reason.
      { isLost: isServerError },
    ),
  );
  // No response is no refusal: the next request may try again.
  if (afterRefusal && !answer) await storage.set({ refresh_token_state: '0' });
  return answer;
}

/**
 * After a 401: the token to retry with, or the refused one when there is no other. Many requests may meet an expired
 * token at once: they share one refresh.
 */
async function getNewToken(refused: string | null) {
  const token = await storage.get('access_token');
  if (token !== refused) return token;
  if (!(await refreshTokens(refused))) {
    void retryRefresh(refused);
    throw new Unreachable();
  }
  return storage.get('access_token');
}

/** The token whose refresh is being retried. */
let expiredToken: string | null = null;
/**
 * Retries with backoff, then has the screens reload that got no response. The connection itself may be fine, so nothing
 * else would make them.
 */
async function retryRefresh(refused: string | null) {
  if (expiredToken === refused) return;
  expiredToken = refused;
  const isNeeded = () => session.isLogin && expiredToken === refused;
  let failures = 1;
  do {
    await wait(backoffDelay(failures++));
  } while (isNeeded() && !(await refreshTokens(refused)));
  if (isNeeded()) markStale();
  if (expiredToken === refused) expiredToken = null;
}

/**
 * For a web page whose token was refused: says whether there is a new one. If the server grants none, the sign-in ends;
 * if it doesn't respond, nothing changes.
 */
export async function refreshTokensForPage(refused: string) {
  const token = await getNewToken(refused).catch(() => undefined);
  if (token === refused) endSession();
  return Boolean(token) && token !== refused;
}

/** The server no longer accepts the sign-in: signs the user out, with a toast. */
export function endSession(): undefined {
  if (!session.isLogin) return;
  const reason = '登录已失效或账号在其他移动设备上登录，请重新登录';
  const signOut = () => {
    loginOut(reason);
    toast_fail(reason);
  };
  if (unsavedPrompts.size) confirmLeave(signOut, `${reason}。填写的内容还没有提交，可以先复制。`);
  else signOut();
}

let isRunningInBackground = false;
/**
 * For what the app sends by itself, such as retries: requests that `work` sends before its first `await` show no toast
 * when they fail. `isBackground` is false for what the user has asked for.
 */
export function inBackground<T>(work: () => T, isBackground = true) {
  const before = isRunningInBackground;
  isRunningInBackground = isBackground;
  try {
    return work();
  } finally {
    isRunningInBackground = before;
  }
}
/** For work that has to wait: returns a function that runs it in the background only if it would run there now. */
export function bindBackground<T>(work: () => T) {
  const isBackground = isRunningInBackground;
  return () => inBackground(work, isBackground);
}

const [countLoading, isScreenLoading] = countRunning();
/** Loads what a screen shows. What it loads again in the background stays silent. */
export const whileLoading = <T>(load: () => Promise<T>) => (isRunningInBackground ? load() : countLoading(load));

/** The failures of a request that the user is told. */
export type Told = 'everything' | 'refusalsAndTimeouts' | 'nothing';
/** For a request that is made now. A screen that loads shows by itself that the server is unreachable. */
export function toldOf(isQuery: boolean): Told {
  if (isRunningInBackground) return 'nothing';
  if (!isQuery || isUserWaiting()) return 'everything';
  return isScreenLoading() ? 'refusalsAndTimeouts' : 'nothing';
}

/** Requests whose latest response was a 401. If nobody waits for them, another one says nothing new. */
const refusedRequests = new Set<string>();

let pendingCount = 0;
export const hasPendingRequests = () => pendingCount > 0;

/**
 * Every request of the app. It never throws: it resolves with the body of the response, or `undefined` when none came
 * or the sign-in was refused. It shows a toast if the request has failed; for refusals the endpoints do.
 *
 * A request with an `Authorization` header of its own is not sent for the signed-in user: its 401 goes to the caller
 * and does not sign anybody out. With `mayRetry`, a lost request is sent once more. A response that `isLost` counts as
 * none.
 */
export async function request(
  method: Method,
  address: string,
  body?: unknown,
  ownHeaders: RequestHeaders = {},
  {
    mayRetry = method === 'GET',
    told = toldOf(method === 'GET'),
    isLost = isBroken,
  }: { mayRetry?: boolean; told?: Told; isLost?: (reply: Reply) => boolean } = {},
): Promise<Body | undefined> {
  const asUser = isSchoolAddress(address) && !ownHeaders.Authorization;
  // Queries may be personal: they stay out of the log.
  const name = `${method} ${address.split('?')[0]}`;
  const send = async (token: string | null) => {
    const reply = await exchange(method, address, body, headersFor(address, token, ownHeaders));
    if (isLost(reply)) throw new Unreachable();
    return reply;
  };
  let endsSession = told !== 'nothing' || !refusedRequests.has(name);
  pendingCount++;
  try {
    const token = await storage.get('access_token');
    let reply = await send(token).catch(async (error) => {
      if (!mayRetry || !(error instanceof Unreachable)) throw error;
      await wait(MAX_RETRY_DELAY_MS * Math.random());
      return send(token);
    });
    if (reply.status === 401 && asUser && endsSession) {
      const newToken = await getNewToken(token);
      if (newToken && newToken !== token) {
        reply = await send(newToken);
        // A service that refuses a new token is broken, not the sign-in.
        endsSession = told !== 'nothing';
      }
    }
    if (reply.status === 401) refusedRequests.add(name);
    else refusedRequests.delete(name);
    if (isSchoolAddress(address)) recheckConnection(true);
    if (reply.status === 401 && asUser) return endsSession ? endSession() : undefined;
    // Callers may not recognise such a body as an error.
    const isError = reply.status >= 400 && !('success' in reply.body);
    if (isError && asUser && told === 'everything') toastUnreachable();
    return await handleBody(name, address, reply.body, asUser);
  } catch (error) {
    if (error instanceof Unreachable && told === 'everything') toastUnreachable();
    if (error instanceof TimedOut && told !== 'nothing') toast_fail('网络连接超时！');
    if (error instanceof Unreachable || error instanceof TimedOut) recheckConnection();
    console.debug('Request catch :', name, error);
  } finally {
    pendingCount--;
  }
}

async function handleBody(name: string, address: string, body: Body, asUser: boolean) {
  const { access_token, refresh_token, success, code, message } = body;
  // Tokens that come after the sign-out are dropped.
  if (access_token && refresh_token && session.isLogin && isSchoolAddress(address)) {
    await storage.set({
      access_token: String(access_token),
      refresh_token: String(refresh_token),
      refresh_token_state: '0',
    });
    notifyTokensRefreshed();
  }
  if (success === false) console.debug('Request error :', name, code, message);
  else if (code === 401 && asUser) return endSession();
  return body;
}
