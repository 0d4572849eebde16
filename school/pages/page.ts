import { html, raw } from 'hono/html';
import type { Account } from '../records/accounts';
import type { ResourceNode, StoredNode } from '../records/resources';
import type { School } from '../school';

export type Text = ReturnType<typeof html>;
/** A resource of a course, or somebody's own document. */
type Node = StoredNode & Partial<ResourceNode>;
/** What a resource's page shows its reader; `answer` is the one that it was opened for, `visit` a visitor's token. */
export type Content = (school: School, node: Node, about: { me?: Account; answer?: string; visit?: string }) => Text;

export const back = html`<button id="back" onclick="Toolkits.onGoBack()">返回</button>`;

export const timeOf = (moment: string) => html`<time datetime="${moment}"></time>`;

export const listOf = (entries: (Text | string)[]) =>
  html`<ul>
    ${entries.map((entry) => html`<li>${entry}</li>`)}
  </ul>`;

/**
 * The first script of every page: it lets the app pass in the tokens and its bridge before the page's own scripts run.
 * Outside the app it does nothing.
 */
const firstLine = raw('<script>try{frameElement.orvia.start(window)}catch(e){}</script>');

/** What the app has passed to the page, for developers; a script of the page fills it in. */
export const given = html`<details id="told">
  <summary>收到的信息</summary>
  <table id="given"></table>
</details>`;

export const page = (title: string, body: Text | string, script = '') => html`<!doctype html>
  <html lang="zh-CN">
    <head>
      ${firstLine}
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <style>
        body { margin: 0; padding: 20px; font: 15px/1.7 system-ui, sans-serif; color: #333;
          overflow-wrap: anywhere }
        h1 { font-size: 18px }
        button { margin: 0 8px 8px 0; padding: 8px 14px; font: inherit; color: #40a9ff; background: #fff;
          border: 1px solid; border-radius: 4px }
        #told { margin-top: 24px; font-size: 12px; color: #666 }
        table { width: 100%; border-collapse: collapse }
        h2 { font-size: 16px }
        li { margin: 6px 0 }
        fieldset { margin: 0; padding: 0; border: 0 }
        label { display: block; padding: 6px 0 }
        textarea, input[type=number] { box-sizing: border-box; padding: 8px; font: inherit; border: 1px solid #ccc }
        textarea { width: 100% }
        .words { white-space: pre-line }
        pre { font: inherit; white-space: pre-wrap }
        summary { padding: 6px 0 }
        td { padding: 4px 8px 4px 0; border-top: 1px solid #eee; word-break: break-all; vertical-align: top }
      </style>
    </head>
    <body>
      <h1>${title}</h1>
      ${body}
      <script>${raw(script)}</script>
    </body>
  </html>`;
