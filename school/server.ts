import type { AddressInfo } from 'node:net';
import { type ServerType, serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { type Context, Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { WebSocketServer } from 'ws';
import { bodyOf, type Controlled, controls, openControlled } from './control';
import { imChannel } from './im';
import { pages } from './pages';
import { Refusal } from './refusal';
import { bearer } from './school';
import { Bare, forms, type Row, type Service } from './service';
import { services } from './services';
import { handInDrafts } from './services/answers';
import { readFields } from './shapes';

type Options = {
  port?: number;
  /** takes orders at /control, for tests */
  control?: boolean;
  /** folder of the app as built for the browser */
  app?: string;
};

/** Checks a request as strictly as a real service would, and lets its row answer. */
async function answer(state: Controlled, { form }: Service, row: Row, context: Context) {
  const { accept, refuse } = forms[row.form ?? form];
  const { req } = context;
  const me = bearer(state.school, req.header('authorization')?.replace('Bearer ', ''));
  if (!me && !row.open) return context.json({ success: false, code: 401, message: 'Unauthorized', data: null }, 401);

  const body = await bodyOf(context);
  const inAddress = { ...req.query(), ...req.param() };
  const sent = { ...(body && typeof body === 'object' ? body : {}), ...inAddress };
  const asText = (name: string) => name in inAddress || !(req.header('content-type') ?? '').includes('json');
  const { fields, wrong } = readFields(row.needs, sent, asText);
  if (wrong.length) return context.json(refuse(400, `missing or wrong: ${wrong.join(', ')}`));
  try {
    const result = await row.answer({
      school: state.school,
      me,
      fields,
      list: Array.isArray(body) ? body : [],
      header: (name: string) => req.header(name),
      origin: new URL(req.url).origin,
    } as never);
    if (result instanceof Response) return result;
    return context.json((result instanceof Bare ? result.body : accept(result)) as object);
  } catch (error) {
    if (error instanceof Refusal) return context.json(refuse(error.code, error.message));
    console.error(req.method, req.path, error);
    return context.json(refuse(500, 'internal error'), 500);
  }
}

/** Folders of the built app whose files have a digest of their content in their names. */
const DIGESTED = ['/_expo/', '/assets/'];

/** Left to itself, a browser would go on showing the old app after a new build. */
function setCacheHeader(_file: string, { req, header }: Context) {
  const isDigested = DIGESTED.some((folder) => req.path.startsWith(folder));
  header('cache-control', isDigested ? 'public, max-age=31536000, immutable' : 'no-cache');
}

/** Starts the school, and with it the app, on one port. */
export async function startSchool({ port = 0, control = false, app: folder }: Options = {}) {
  const state = openControlled();
  const app = new Hono();
  // Only when serving the app: compression would slow down tests on the same machine.
  if (folder) app.use(compress());
  // The app may be served from another origin, and the object store always has another one.
  app.use(cors());
  const channel = imChannel(app, state);
  if (control) controls(app, state, channel);
  // There is no timer: deadlines take effect with the next request.
  app.use((_, next) => {
    handInDrafts(state.school);
    return next();
  });

  for (const family of services) {
    for (const [name, row] of Object.entries(family.rows)) {
      const [method = '', path = ''] = name.split(' ');
      app.on(method, `/${family.prefix}${path}`, (context) => answer(state, family, row, context));
    }
  }
  pages(app, state);
  app.all('/api/*', (context) => context.json({ success: false, code: 404, message: 'no such path', data: null }, 404));
  app.all('/static/*', (context) => context.notFound());

  if (folder) {
    const files = { root: folder, precompressed: true, onFound: setCacheHeader };
    app.use('*', serveStatic(files));
    for (const digested of DIGESTED) app.get(`${digested}*`, (context) => context.notFound());
    // Screens have their own URLs, which all serve the app's single page.
    app.get('*', serveStatic({ ...files, path: 'index.html' }));
  }

  const sockets = new WebSocketServer({ noServer: true });
  const server = await new Promise<ServerType>((resolve, reject) => {
    const started = serve({ fetch: app.fetch, port, websocket: { server: sockets } }, () => resolve(started));
    started.on('error', reject);
  });
  // If the server closed idle connections, a client's next request could get lost.
  if ('keepAliveTimeout' in server) server.keepAliveTimeout = 0;
  return {
    port: (server.address() as AddressInfo).port,
    /** what it knows at its start */
    school: state.school,
    async close() {
      for (const line of sockets.clients) line.terminate();
      if ('closeAllConnections' in server) server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
