/*
 * Builds the assistant's page, whose script lists the address's parameters in the table of `given`
 * and passes clicks on its two buttons to the app.
 */
import { html } from 'hono/html';
import { given, page } from './page';

/** Shows what the app has told the page in its address. */
const script = `
  new URLSearchParams(location.search).forEach(function (value, name) {
    var row = given.insertRow();
    row.insertCell().textContent = name;
    // Token values are never shown.
    row.insertCell().textContent = /^(sessionId|ovBearer|aiBearer)$/.test(name) && value ? '已收到' : value;
  });
  ask.onclick = function () { Toolkits.onOpenRobot('1 & 1 = ?', { question_id: 'q1' }); };
  report.onclick = function () { Toolkits.onBuriedFront('ai-qa-ask', { ask_meta: { ask_content: '极限' } }); };
`;

/**
 * The script reaches the buttons and the table through their ids as global variables, so ids and
 * script must change together.
 */
export const assistantPage = () =>
  page(
    'Orvia助手',
    html`<p>你好！课程、作业和课堂上的问题，都可以问我。</p>
      <button id="ask">引导我解题</button><button id="report">记录一次提问</button>
      ${given}`,
    script,
  );
