import { html, raw } from 'hono/html';
import { paths } from '../prefixes';
import type { Account } from '../records/accounts';
import type { ResourceNode, StoredNode } from '../records/resources';
import type { School } from '../school';

export type Text = ReturnType<typeof html>;
/** A resource of a course, or somebody's own document. */
type Node = StoredNode & Partial<ResourceNode>;
/** What a resource's page shows its reader; `answer` is the one that it was opened for. */
export type Content = (school: School, node: Node, about: { me?: Account; answer?: string }) => Text;

export const back = html`<button id="back" onclick="Toolkits.onGoBack()">返回</button>`;

export const again = html`<button onclick="location.reload()">刷新</button>`;

export const timeOf = (moment: string) => html`<time datetime="${moment}"></time>`;

/**
 * Sends a form, and then shows its part of the page anew. A form that got no answer is sent again as it was, so that the
 * school knows it; what is written after that makes it another one. Answers are kept as a draft until they are handed in.
 */
export const sending = raw(`<script>
  var key;
  function sheetOf(form, button) {
    var sheet = {};
    new FormData(form, button).forEach(function (value, name) { (sheet[name] = sheet[name] || []).push(value); });
    return sheet;
  }
  var answers = document.querySelector('form[data-draft]');
  var draft = answers && JSON.parse(localStorage.getItem(answers.dataset.draft));
  if (draft) answers.querySelectorAll('input, textarea').forEach(function (field) {
    var values = draft[field.name] || [''];
    if (field.type === 'textarea') field.value = values[0];
    else field.checked = values.includes(field.value);
  });
  addEventListener('input', function (event) {
    key = undefined;
    window.isUnsent = true;
    var form = event.target.form;
    if (form.dataset.draft) localStorage.setItem(form.dataset.draft, JSON.stringify(sheetOf(form)));
  });
  addEventListener('submit', function (event) {
    event.preventDefault();
    var form = event.target;
    var part = form.closest('[id]');
    var fields = form.querySelector('fieldset');
    var said = form.querySelector('[role=status]');
    var sheet = sheetOf(form, event.submitter);
    key = key || String(Math.random());
    fields.disabled = true;
    said.textContent = '正在提交…';
    fetch('/${paths.baseApi_inner}' + form.dataset.path, {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization: 'Bearer ' + localStorage.getItem('access_token') },
      body: JSON.stringify(Object.assign({ sheet: sheet, key: key }, JSON.parse(form.dataset.about))),
      signal: AbortSignal.timeout(15000),
    })
      .then(function (answer) { return answer.json(); })
      .catch(function () { return { message: '网络不畅，请重新提交' }; })
      .then(function (answer) {
        said.textContent = answer.success ? '已提交' : answer.message;
        fields.disabled = answer.success;
        if (!answer.success) return;
        window.isUnsent = false;
        localStorage.removeItem(form.dataset.draft);
        if (window.Toolkits) {
          Toolkits.onRefreshTask();
          Toolkits.onRefreshResource();
        }
        return fetch(location.href)
          .then(function (page) { return page.ok ? page.text() : Promise.reject(); })
          .then(function (text) {
            part.replaceWith(new DOMParser().parseFromString(text, 'text/html').getElementById(part.id) || '');
            showTimes();
          })
          .catch(function () {}); // It is handed in all the same.
      });
  });
</script>`);

export const listOf = (entries: (Text | string)[]) =>
  html`<ul>
    ${entries.map((entry) => html`<li>${entry}</li>`)}
  </ul>`;

/**
 * Stands first in every page: inside the app it lets the app give the page its sign-in, and a way to call the app,
 * before the page's own scripts run. Anywhere else it does nothing.
 */
const firstLine = raw('<script>try{frameElement.orvia.start(window)}catch(e){}</script>');

/** What the app has told the page, for people who write pages; a page's script fills it. */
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
