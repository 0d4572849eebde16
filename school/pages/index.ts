/*
 * Registers the web pages with Hono: the fixed ones from a table of paths and builders, then those
 * of resources, then redirects into the app. Pages are built anew for each request.
 */
import type { Hono } from 'hono';
import { html } from 'hono/html';
import type { Controlled } from '../control';
import { assistantPage } from './assistant';
import { bridgePage } from './bridge';
import { page } from './page';
import { resourcePages } from './resources';

/** The school's web pages that the app opens. */
const all = {
  '/pages/agreement': () =>
    page('Orvia用户服务协议', html`<p>您使用Orvia时，请遵守所在学校的教学规定，并妥善保管自己的账号和密码。</p>`),
  '/pages/privacy': () =>
    page(
      '隐私政策',
      html`<p>Orvia只把您的信息发送给您所选择的学校。为方便下次登录，登录信息加密保存在本机，更换学校时删除。</p>`,
    ),
  '/pages/web/auth/signin': () => page('登录', html`<p>登录已失效，请重新登录。</p>`),
  '/pages/chat/': assistantPage,
  '/pages/bridge': bridgePage,
};

export function pages(app: Hono, state: Controlled) {
  // Hono's html gives a string or a promise of one; awaiting covers both.
  for (const [path, write] of Object.entries(all)) app.get(path, async (context) => context.html(await write()));
  resourcePages(app, state);
  // The app itself shows what the school's web site would show there.
  for (const place of ['mynote', 'mycourse'])
    app.get(`/pages/web/${place}/*`, (context) => context.redirect(`/from-web?web_path=${context.req.path}`));
  // Hono tries handlers in the order of registration, so this has to stay last: placed earlier, it
  // would answer for the pages registered after it.
  app.get('/pages/*', (context) => context.notFound());
}
