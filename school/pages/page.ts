import { html, raw } from 'hono/html';

type Text = ReturnType<typeof raw>;

/**
 * Stands first in every page: inside the app it lets the app give the page its sign-in, and a way to call the app,
 * before the page's own scripts run. Anywhere else it does nothing.
 */
const firstLine = raw('<script>try{frameElement.orvia.start(window)}catch(e){}</script>');

/** What the app has told the page, for people who write pages; a page's script fills it. */
export const given = html`<details>
  <summary>收到的信息</summary>
  <table id="given"></table>
</details>`;

export const page = (title: string, body: Text | Promise<Text> | string, script = '') => html`<!doctype html>
  <html lang="zh-CN">
    <head>
      ${firstLine}
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <style>
        body { margin: 0; padding: 20px; font: 15px/1.7 system-ui, sans-serif; color: #333 }
        h1 { font-size: 18px }
        button { margin: 0 8px 8px 0; padding: 8px 14px; font: inherit; color: #40a9ff; background: #fff;
          border: 1px solid; border-radius: 4px }
        details { margin-top: 24px; font-size: 12px; color: #666 }
        table { width: 100%; border-collapse: collapse }
        td { padding: 4px 8px 4px 0; border-top: 1px solid #eee; word-break: break-all; vertical-align: top }
      </style>
    </head>
    <body>
      <h1>${title}</h1>
      ${body}
      <script>${raw(script)}</script>
    </body>
  </html>`;
