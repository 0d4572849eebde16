import type { Hono } from 'hono';
import { html } from 'hono/html';

const page = (title: string, body: string) => html`<!doctype html>
  <html lang="zh-CN">
    <head>
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <style>
        body { margin: 0; padding: 20px; font: 15px/1.7 system-ui, sans-serif; color: #333 }
        h1 { font-size: 18px }
      </style>
    </head>
    <body>
      <h1>${title}</h1>
      <p>${body}</p>
    </body>
  </html>`;

/** The school's web pages that the app opens. */
export function pages(app: Hono) {
  app.get('/pages/agreement', ({ html }) =>
    html(page('Orvia用户服务协议', '您使用Orvia时，请遵守所在学校的教学规定，并妥善保管自己的账号和密码。')),
  );
  app.get('/pages/privacy', ({ html }) =>
    html(page('隐私政策', 'Orvia只把您的信息发送给您所选择的学校。退出登录后，手机上不再保留您的登录信息。')),
  );
}
