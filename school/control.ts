import type { Context, Hono, MiddlewareHandler } from 'hono';
import type { imChannel } from './im';
import { openSchool } from './openSchool';
import { person, type School } from './school';
import { admit } from './services/schools';

/**
 * A failure that a test has requested: the next `times` requests to a path get this response, late, or none. If
 * `unheard`, the request is processed and only its response is lost.
 */
export type Trouble = {
  path: string;
  times?: number;
  status?: number;
  body?: unknown;
  drop?: boolean;
  unheard?: boolean;
  /** delay of the request */
  ms?: number;
  /** delay of the response, which has the data from before that */
  answerMs?: number;
};
export type Received = {
  method: string;
  host: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
};

export type Controlled = { school: School; troubles: Trouble[]; received: Received[] };

export const openControlled = (): Controlled => ({ school: openSchool(), troubles: [], received: [] });

/** The parsed body of a request. */
export async function bodyOf({ req }: Context): Promise<unknown> {
  const type = req.header('content-type') ?? '';
  if (req.method === 'GET') return undefined;
  const isForm = type.startsWith('application/x-www-form-urlencoded') || type.startsWith('multipart/');
  // An unparsable body has none of the required fields.
  return (isForm ? req.parseBody() : req.json()).catch(() => undefined);
}

const wait = (ms = 0) => new Promise((resolve) => setTimeout(resolve, ms));

/** Logs every request, and applies the next failure that was requested for its path. */
const watch =
  (state: Controlled): MiddlewareHandler =>
  async (context, next) => {
    const { req, env } = context;
    const { host = '', ...headers } = req.header();
    const body = await bodyOf(context);
    state.received.push({ method: req.method, host, path: req.path, query: req.query(), headers, body });

    const trouble = state.troubles.find(({ path }) => req.path.includes(path));
    if (!trouble) return next();
    const { status = 200, body: answered = {} } = trouble;
    const isBroken = typeof answered === 'string' || (status >= 500 && !Object.keys(answered as object).length);
    // By default, a failing GET also fails when the app retries it.
    const isAskedTwice = req.method === 'GET' && (trouble.drop || trouble.unheard || isBroken);
    trouble.times = (trouble.times ?? (isAskedTwice ? 2 : 1)) - 1;
    if (trouble.times <= 0) state.troubles.splice(state.troubles.indexOf(trouble), 1);
    await wait(trouble.ms);
    if (trouble.answerMs) {
      await next();
      return void (await wait(trouble.answerMs));
    }
    if (trouble.unheard) await next();
    if (trouble.drop || trouble.unheard)
      (env as { incoming: { socket: { destroy(): void } } }).incoming.socket.destroy();
    else if (!trouble.status && trouble.body === undefined) return next();
    const answer = typeof trouble.body === 'string' ? trouble.body : JSON.stringify(trouble.body ?? {});
    return new Response(answer, { status: trouble.status, headers: { 'content-type': 'application/json' } });
  };

/** Endpoints with which tests play the school's office, other users and network failures. */
export function controls(app: Hono, state: Controlled, { push, im }: ReturnType<typeof imChannel>) {
  const order = (name: string, run: (order: never) => unknown) =>
    app.post(`/control/${name}`, async (context) => {
      try {
        return context.json({ done: (await run((await context.req.json().catch(() => ({}))) as never)) ?? true });
      } catch (error) {
        return context.json({ error: String(error) }, 400);
      }
    });

  order('reset', () => Object.assign(state, openControlled()));
  order('fail', (trouble: Trouble) => void state.troubles.push(trouble));
  order('delay', (trouble: Trouble) => void state.troubles.push(trouble));
  order('tokens', ({ account, state: to }: { account: string; state: 'expired' | 'revoked' }) => {
    const { authorId } = person(state.school, account);
    for (const sign of state.school.tokens.values()) {
      if (sign.account === authorId && (to === 'revoked' || !sign.refresh)) sign.state = to;
    }
  });
  order('change', ({ kind, id, fields }: { kind: string; id: string; fields: object }) => {
    const records: unknown = state.school[kind as keyof School];
    if (!Array.isArray(records)) throw new Error(`The school has no ${kind}`);
    const found = records.filter((record) => [record.id, record.authorId, record.class_id].includes(id));
    if (!found.length) throw new Error(`No ${kind} ${id}`);
    for (const record of found) Object.assign(record, fields);
  });
  order('admit', ({ account }: { account: string }) => admit(state.school, person(state.school, account)));
  order('push', push);
  order('im', im);
  app.get('/control/codes', (context) => context.json(state.school.codes.get(context.req.query('phone') ?? '') ?? []));
  app.get('/control/requests', (context) =>
    context.json(state.received.filter(({ path }) => path.includes(context.req.query('path') ?? ''))),
  );
  app.use(watch(state));
}
