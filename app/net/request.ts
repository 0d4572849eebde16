import { toast_fail } from '#/feedback/toast';
import { settings } from '#/platform/settings';
import { storage } from '#/platform/storage';
import { session } from '#/session/session';
import { loginOut } from '#/session/signOut';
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
export const formEncode = (fields: object) =>
  Object.entries(fields)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`)
    .join('&');

export const withQuery = (address: string, fields: object) => {
  const query = formEncode(fields);
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address;
};

type Reply = { status: number; body?: Body };
class Late extends Error {}
class Unreachable extends Error {}

async function exchange(method: Method, address: string, body: unknown, headers: Headers): Promise<Reply> {
  if (!/^https?:/.test(address)) throw new Unreachable();
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), TIME_LIMIT);
  try {
    const sent = headers['Content-Type'] === FORM ? formEncode(body as Body) : JSON.stringify(body);
    const response = await fetch(address, { method, headers, body: sent, signal: abort.signal }).catch(() => {
      throw abort.signal.aborted ? new Late() : new Unreachable();
    });
    if (response.status === 401) return { status: 401, body: await response.json().catch(() => undefined) };
    return { status: response.status, body: await response.json() };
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

/** Trades the refresh token for a new pair, which `request` stores. Whoever asks meanwhile shares the answer. */
export function renewTokens(afterRefusal = false) {
  renewal ??= grant(afterRefusal).finally(() => {
    renewal = undefined;
  });
  return renewal;
}

async function grant(afterRefusal: boolean) {
  const refresh_token = await storage.get('refresh_token');
  // "1" until a new pair arrives: a second refusal in a row ends the sign-in.
  if (afterRefusal) await storage.set({ refresh_token_state: '1' });
  return request(
    'POST',
    `${getApiPrefix('baseApi')}oauth2/token`,
    { grant_type: 'refresh_token', refresh_token },
    { 'Content-Type': FORM, Authorization: `Basic ${settings.oauthClient}` },
  );
}

/** After a 401: is it worth asking again? Many requests may meet an expired token at once; one renews it for all. */
async function tokenRenewed(refused: string | null) {
  await renewal;
  if ((await storage.get('access_token')) !== refused) return true;
  if ((await storage.get('refresh_token_state')) !== '0') return false;
  await renewTokens(true);
  return true;
}

function endSession() {
  if (!session.isLogin) return;
  loginOut();
  toast_fail('登录已失效或账号在其他移动设备上登录，请重新登录');
}

/**
 * Every request of the app. It never fails: it gives the answer's body, an empty record when the sign-in was refused,
 * or nothing when no answer came. The user has seen the toast that belongs to it by then.
 *
 * A request with an `Authorization` of its own speaks for somebody else than the signed-in user, or for nobody yet:
 * its refusals go to the caller and end no session.
 */
export async function request(
  method: Method,
  address: string,
  body?: unknown,
  own: Headers = {},
): Promise<Body | undefined> {
  const ours = isSchoolAddress(address);
  const asUser = ours && !own.Authorization;
  try {
    const token = await storage.get('access_token');
    let reply = await exchange(method, address, body, headersFor(address, token, own));
    if (reply.status === 401 && asUser && (await tokenRenewed(token))) {
      const newer = await storage.get('access_token');
      reply = await exchange(method, address, body, headersFor(address, newer, own));
    }
    if (reply.status === 401 && asUser) {
      endSession();
      return {};
    }
    return await receive(method, address, reply.body, { ours, asUser });
  } catch (error) {
    const silent = address.startsWith(getApiPrefix('lrsApi') ?? '\0');
    if (error instanceof Unreachable && method !== 'GET' && !silent) toast_fail('网络请求失败，请检查网络！');
    if (error instanceof Late && !silent) toast_fail('网络连接超时！');
    console.debug('no answer', method, address.split('?')[0], error);
  }
}

async function receive(
  method: Method,
  address: string,
  body: Body | undefined,
  { ours, asUser }: { ours: boolean; asUser: boolean },
) {
  if (!body || typeof body !== 'object') return;
  const { access_token, refresh_token, success, code, message } = body;
  if (ours && access_token && refresh_token) {
    await storage.set({
      access_token: String(access_token),
      refresh_token: String(refresh_token),
      refresh_token_state: '0',
    });
  }
  if (success === false) {
    console.debug('refused', method, address.split('?')[0], code, message);
    const text = getFriendlyMsg(code, message);
    if (text !== '-') toast_fail(text);
  } else if (code === 401 && asUser) {
    endSession();
    return;
  }
  return body;
}
