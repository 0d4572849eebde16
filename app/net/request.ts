import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { compareClocks } from '#/platform/clock';
import { settings } from '#/platform/settings';
import { storage } from '#/platform/storage';
import { backoffDelay, wait } from '#/platform/wait';
import { withWindowLock } from '#/platform/windows';
import { session } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { notifyTokensRefreshed } from '#/session/tokenRefresh';
import { markStale, recheckConnection } from './connectivity';
import { getFriendlyMsg } from './errors';
import { getApiPrefix, isSchoolAddress } from './prefix';
import { getHeaderReferer } from './referer';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
export type Headers = Record<string, string>;
export type Body = Record<string, unknown>;

const FORM = 'application/x-www-form-urlencoded';
/** An exchange may take this long, the answer's body included. */
const TIME_LIMIT = 10_000;

/** Fields as in a form or an address: one that is null goes out empty, one that is absent not at all. */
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
/** Who answers with these stands before the school, and could not reach it. */
const OUTAGE = [502, 503, 504];
const TOO_MANY = 429;
/** Nobody knows what a service has done that failed: a record in which it gives no reason is no answer either. */
const isBroken = ({ status, body }: Reply) =>
  !('success' in body) && (OUTAGE.includes(status) || ((status >= 500 || status === TOO_MANY) && !('code' in body)));
class Late extends Error {}
class Unreachable extends Error {}
/** Many phones may have lost the same answer at the same moment. */
const RETRY = 1000;

async function exchange(method: Method, address: string, body: unknown, headers: Headers): Promise<Reply> {
  if (!/^https?:/.test(address)) throw new Unreachable();
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), TIME_LIMIT);
  try {
    const sent = headers['Content-Type'] === FORM ? formEncode(body as Body) : JSON.stringify(body);
    const asked = Date.now();
    const response = await fetch(address, { method, headers, body: sent, signal: abort.signal });
    if (isSchoolAddress(address)) compareClocks(response.headers.get('date'), asked);
    if (response.status === 401)
      return { status: 401, body: { code: 401, ...(await response.json().catch(() => null)) } };
    const reply = { status: response.status, body: await response.json() };
    if (!reply.body || typeof reply.body !== 'object' || isBroken(reply)) throw new Unreachable();
    return reply;
  } catch {
    // The page of an outage or of a network's own sign-in is no answer of the school, whatever its status says.
    throw abort.signal.aborted ? new Late() : new Unreachable();
  } finally {
    clearTimeout(timer);
  }
}

const headersFor = (address: string, token: string | null, own: Headers): Headers => ({
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET,POST,OPTIONS',
  'Content-Type': 'application/json; charset=utf-8',
  ...(isSchoolAddress(address) && { Authorization: `Bearer ${token}` }),
  'User-Agent': 'orvia_mobile',
  Referer: getHeaderReferer(),
  ...own,
  ...(isSchoolAddress(address) && session.access_group_token && { 'X-Course-Access': session.access_group_token }),
});

let renewal: Promise<Body | undefined> | undefined;

/**
 * Trades the refresh token for a new pair, which `request` stores. Whoever asks meanwhile shares the answer.
 * `refused` is the access token that was no longer accepted, if that is the reason.
 */
export function refreshTokens(refused?: string | null) {
  renewal ??= withWindowLock(() => grant(refused)).finally(() => {
    renewal = undefined;
  });
  return renewal;
}

async function grant(refused?: string | null) {
  const afterRefusal = refused !== undefined;
  if (afterRefusal) {
    // Another window may have renewed it by now.
    const isCurrent = (await storage.get('access_token')) === refused;
    // "1" until a new pair arrives: a second refusal in a row ends the sign-in.
    if (!isCurrent || (await storage.get('refresh_token_state')) !== '0') return {};
    await storage.set({ refresh_token_state: '1' });
  }
  const refresh_token = await storage.get('refresh_token');
  const ask = () =>
    request(
      'POST',
      `${getApiPrefix('baseApi')}oauth2/token`,
      { grant_type: 'refresh_token', refresh_token },
      { 'Content-Type': FORM, Authorization: `Basic ${settings.oauthClient}` },
    );
  // The request that needs the new token tells the user what comes of it.
  const answer = await (afterRefusal ? inBackground(ask) : ask());
  // No answer is no refusal: the next request may try again.
  if (afterRefusal && !answer) await storage.set({ refresh_token_state: '0' });
  return answer;
}

/**
 * After a 401: the token to ask again with, or the refused one when there is no other.
 * Many requests may meet an expired token at once; the first of them renews it for all.
 */
async function tokenAfter(refused: string | null) {
  const token = await storage.get('access_token');
  if (token !== refused) return token;
  if (!(await refreshTokens(refused))) {
    void renewLater(refused);
    throw new Unreachable();
  }
  return storage.get('access_token');
}

/** The token whose renewal got no answer, as long as it is tried again. */
let unrenewed: string | null = null;
/**
 * Only the renewal may have been lost, on a line that is fine: nothing else would tell the screens that went without an
 * answer to ask again.
 */
async function renewLater(refused: string | null) {
  if (unrenewed === refused) return;
  unrenewed = refused;
  const isWanted = () => session.isLogin && unrenewed === refused;
  let failures = 1;
  do {
    await wait(backoffDelay(failures++));
  } while (isWanted() && !(await refreshTokens(refused)));
  if (isWanted()) markStale();
  if (unrenewed === refused) unrenewed = null;
}

/**
 * For a web page that was refused with this token: says whether there is another by now. A school that gives none ends the
 * sign-in; one that doesn't answer changes nothing.
 */
export async function refreshTokensForPage(refused: string) {
  const token = await tokenAfter(refused).catch(() => undefined);
  if (token === refused) endSession();
  return Boolean(token) && token !== refused;
}

/** The school no longer accepts the sign-in: the user learns it and starts anew. */
export function endSession(): undefined {
  if (!session.isLogin) return;
  const reason = '登录已失效或账号在其他移动设备上登录，请重新登录';
  loginOut(reason);
  toast_fail(reason);
}

let isQuiet = false;
/** For what asks again by itself after the user has read why that failed: what `dispatchAsync` sends at once shows no toast. */
export function inBackground<T>(ask: () => T) {
  const before = isQuiet;
  isQuiet = true;
  try {
    return ask();
  } finally {
    isQuiet = before;
  }
}
/** Whether that holds for what is sent now. */
export const isInBackground = () => isQuiet;

let underWay = 0;
/** Whether an answer is still awaited. */
export const hasPendingRequests = () => underWay > 0;

/**
 * Every request of the app. It never fails: it gives the answer's body, or nothing when none came or the sign-in was
 * refused. The user has seen the toast that belongs to it by then.
 *
 * A request with an `Authorization` of its own speaks for somebody else than the signed-in user, or for nobody yet:
 * its refusals go to the caller and end no session. `mayRepeat` is for questions: a lost one is asked once more.
 */
export async function request(
  method: Method,
  address: string,
  body?: unknown,
  own: Headers = {},
  mayRepeat = method === 'GET',
): Promise<Body | undefined> {
  const asUser = isSchoolAddress(address) && !own.Authorization;
  const isTold = isQuiet;
  const isSilent = isTold || address.startsWith(getApiPrefix('lrsApi') || '\0');
  // Queries may be personal: they stay out of the log.
  const name = `${method} ${address.split('?')[0]}`;
  const send = (token: string | null) => exchange(method, address, body, headersFor(address, token, own));
  underWay++;
  try {
    const token = await storage.get('access_token');
    let reply = await send(token).catch(async (error) => {
      if (!mayRepeat || !(error instanceof Unreachable)) throw error;
      await wait(RETRY * Math.random());
      return send(token);
    });
    if (reply.status === 401 && asUser) {
      const newer = await tokenAfter(token);
      if (newer && newer !== token) reply = await send(newer);
    }
    if (isSchoolAddress(address)) recheckConnection(true);
    if (reply.status === 401 && asUser) return endSession();
    // Not in the words of the school's services, so nobody else may tell the user.
    const isError = reply.status >= 400 && !('success' in reply.body);
    if (isError && asUser && method !== 'GET' && !isSilent) toastUnreachable();
    return await receive(name, address, reply.body, asUser, isTold);
  } catch (error) {
    if (error instanceof Unreachable && method !== 'GET' && !isSilent) toastUnreachable();
    if (error instanceof Late && !isSilent) toast_fail('网络连接超时！');
    if (error instanceof Unreachable || error instanceof Late) recheckConnection();
    console.debug('Request catch :', name, error);
  } finally {
    underWay--;
  }
}

/** Tells the user why the server said no, unless the one who asked speaks for itself. */
export function showRefusal(code: unknown, message: unknown) {
  const text = getFriendlyMsg(code, message);
  if (text !== '-') toast_fail(text);
}

async function receive(name: string, address: string, body: Body, asUser: boolean, isTold: boolean) {
  const { access_token, refresh_token, success, code, message } = body;
  // Late tokens don't bring back somebody who has signed out meanwhile.
  if (access_token && refresh_token && session.isLogin && isSchoolAddress(address)) {
    await storage.set({
      access_token: String(access_token),
      refresh_token: String(refresh_token),
      refresh_token_state: '0',
    });
    notifyTokensRefreshed();
  }
  if (success === false) {
    console.debug('Request error :', name, code, message);
    if (!isTold) showRefusal(code, message);
  } else if (code === 401 && asUser) return endSession();
  return body;
}
