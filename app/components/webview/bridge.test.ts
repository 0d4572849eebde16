/*
 * Runs the script for web pages against the app's own message handler, to check both ends of the
 * bridge together. `openPage` builds a small window and document in a Node context: what the page
 * posts goes to `webViewOnMessage`, and the answers return through `deliver` to the listeners that
 * the script has added. The token script at the end runs in a separate context with a location and
 * a storage.
 */
import { runInNewContext } from 'node:vm';
import { wait } from '#/platform/wait';
import { webViewBridgeScript } from './bridge';
import { type PageHandlers, webViewOnMessage } from './messages';
import { tokenScript } from './tokens';

type Listener = (event: { data: string; isTrusted: boolean }) => void;

/** A page with the real script, connected to the app's real message handler. */
function openPage(handlers: PageHandlers = {}) {
  const fields: { value: string }[] = [];
  // Holds the `input` listener and the timer's check, so that a test calls them by hand instead of
  // waiting. The test about written text relies on their order: the listener at 0, the timer at 1.
  const typing: (() => void)[] = [];
  const document = {
    addEventListener: (name: string, listener: () => void) => name === 'input' && typing.push(listener),
    querySelectorAll: () => fields,
  };
  const setInterval = (check: () => void) => typing.push(check);
  const listeners: Listener[] = [];
  const sent: string[] = [];
  // In browsers an event dispatched by a script has `isTrusted` false, while a message posted by
  // another window has it true. The app's messages are of the first kind, hence the default.
  const deliver = (data: string, isTrusted = false) => {
    for (const listener of listeners) listener({ data, isTrusted });
  };
  const window = {
    ReactNativeWebView: {
      postMessage: (text: string) => {
        sent.push(text);
        void webViewOnMessage(text, handlers, deliver);
      },
    },
    addEventListener: (_: string, listener: Listener) => listeners.push(listener),
  };
  const run = (script: string) => runInNewContext(script, { window, document, setInterval, setTimeout, console });
  run(webViewBridgeScript);
  const page = window as typeof window & {
    Toolkits: Record<string, (...args: unknown[]) => void>;
    WebViewJavascriptBridge: { callHandler(name: string, data: object, answer: (text?: string) => void): void };
    ReactNativeSendCustomMessage?: (text: string) => void;
  };
  return { page, sent, deliver, run, fields, typing };
}
const waitBriefly = () => wait(20);

test('concurrent calls get their own responses, in whatever order these arrive', async () => {
  const answers: [string, string?][] = [];
  // Keeps the first call open: its promise resolves when the test calls `measured`, after the two
  // later calls have been answered.
  let measured: (height: number) => void = () => undefined;
  const { page } = openPage({
    onGetKeyboardSpace: () =>
      new Promise<number>((resolve) => {
        measured = resolve;
      }),
    onQuick: ({ name }: { name: string }) => ({ hello: name }),
    onNothing: () => undefined,
  });
  page.Toolkits.onGetKeyboardSpace?.((text: string) => answers.push(['keyboard', text]));
  page.WebViewJavascriptBridge.callHandler('onQuick', { name: '小明' }, (text) => answers.push(['quick', text]));
  page.WebViewJavascriptBridge.callHandler('onNothing', {}, (text) => answers.push(['nothing', text]));
  await waitBriefly();
  measured(300);
  await waitBriefly();
  // Results arrive as JSON text, so 300 becomes '300'. A handler that returns nothing still gets
  // its callback called, without a text.
  expect(answers).toEqual([
    ['quick', '{"hello":"小明"}'],
    ['nothing', undefined],
    ['keyboard', '300'],
  ]);
});

// `constructor` and `__proto__` exist on every plain object, so a bare lookup in the handlers
// would find something. The name with `toString: 1` throws when it is converted to a string.
test.each([
  'null',
  '7',
  '[]',
  'not JSON',
  '{"handlerName":null,"callbackId":"x"}',
  '{"handlerName":"constructor","callbackId":"x"}',
  '{"handlerName":"__proto__","callbackId":"x"}',
  '{"handlerName":{"toString":1},"callbackId":"x"}',
  '{"handlerName":"onUnknown","callbackId":"x"}',
  '{"handlerName":"onBroken","callbackId":"x"}',
  '{"handlerName":"onLate","callbackId":"x"}',
])('the page message %s does nothing and gets no answer', async (text) => {
  const said = jest.spyOn(console, 'error').mockImplementation();
  const reply = jest.fn();
  const onBroken = () => {
    throw new Error('broken');
  };
  // Awaiting this also proves that neither a handler that throws nor one that rejects makes
  // `webViewOnMessage` itself reject.
  await webViewOnMessage(text, { onBroken, onLate: () => Promise.reject(new Error('late')) }, reply);
  expect(reply).not.toHaveBeenCalled();
  said.mockRestore();
});

test('a page ignores messages from other windows, and keeps its bridge if the script runs again', async () => {
  const { page, sent, deliver, run } = openPage();
  const messages: string[] = [];
  page.ReactNativeSendCustomMessage = (text) => messages.push(text);
  const first = page.WebViewJavascriptBridge;
  run(webViewBridgeScript);
  expect(page.WebViewJavascriptBridge).toBe(first);

  const refresh = '{"type":"custom","data":{"type":"refresh","data":{}}}';
  deliver(refresh, true);
  deliver('null');
  deliver(refresh);
  await waitBriefly();
  // One of three deliveries gets through: the first counts as another window's, and 'null' is
  // valid JSON without a message in it. A second listener from the repeated script would have
  // doubled the entry.
  expect(messages).toEqual(['{"type":"refresh","data":{}}']);

  page.Toolkits.onOpenWebview?.('https://a.example');
  // No handler is needed here, since `sent` records a message before it is handled. The lone
  // string becomes `url`, and the other options default to false.
  const { data } = JSON.parse(sent[0] ?? '');
  expect(data).toEqual({ url: 'https://a.example', needAuth: false, hideNav: false, isLocal: false });
});

test('the app learns what has been written in a page, and when it has been sent', async () => {
  const written: unknown[] = [];
  const { fields, typing } = openPage({ onWritten: ({ text }) => void written.push(text) });
  fields.push({ value: '我的想法' });
  typing[0]?.();
  // The field disappears, as when a page has sent its text. Two checks follow, but the empty text
  // may be reported just once.
  fields.splice(0);
  // The page's own timer.
  for (const _ of 'ab') typing[1]?.();
  await waitBriefly();
  expect(written).toEqual(['我的想法', '']);
});

const LOCAL = 'file:///android_asset/portrait/index.html';
// The origin has to match as a whole: port 8443 makes it another one, and the third address merely
// begins with the same text. For the local page the full path counts, but not its hash.
test.each([
  ['https://school.example/exam?x=1', true],
  ['https://school.example:8443/exam', false],
  ['https://school.example.evil.example/', false],
  [`${LOCAL}#/note?node_id=1`, true],
  ['file:///sdcard/Download/index.html', false],
  ['https://evil.example/android_asset/portrait/index.html', false],
])('the page %s gets the tokens: %s', (address, gets) => {
  const stored: Record<string, string> = {};
  const tokens = { refresh_token: 'r"</script>', access_token: 'a', access_group_token: '' };
  const script = tokenScript(tokens, ['https://school.example'], LOCAL);
  // Phones wrap the script in a function, and a page's own function can ask who called it.
  const caller = runInNewContext(
    `var seen; function log() { seen = log.caller } (function () {\n${script}\nlog();\n})(); String(seen)`,
    {
      location: new URL(address),
      localStorage: { setItem: (key: string, value: string) => Object.assign(stored, { [key]: value }) },
    },
  );
  expect(stored).toEqual(gets ? tokens : {});
  // `log.caller` is null if the calling function is strict. Otherwise it would be the wrapper,
  // whose source text contains the tokens.
  expect(caller).toBe('null');
});
