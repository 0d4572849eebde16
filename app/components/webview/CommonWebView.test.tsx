/*
 * Runs the app against a test school and plays the part of its web pages: `send` hands a message
 * to the view on top, and `sentToPages` collects what the app passes back. The tests cover the
 * renewal of tokens and which calls of a page are obeyed. Each starts with `openAssistant`, which
 * leaves one web view mounted, so a second one belongs to a newly opened screen.
 */
import { screen } from '@testing-library/react-native';
import { storage } from '#/platform/storage';
import { getRootState, getRouter, pop, push } from '#/session/navigation';
import { session } from '#/session/session';
import { openApp, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { sentToPages } from '../../../test/native';
import { school } from '../../../test/school';

const TEACHER = '13800000001';

/**
 * Pictures have a `source` too; only together with `onMessage` does it mark a web view.
 */
const views = () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
/** Sends what the page on top would send to the app. */
const send = (handlerName: string, data?: unknown, callbackId?: string) =>
  views()
    .at(-1)
    ?.props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName, data, callbackId }) } });

async function openAssistant() {
  await startAs(TEACHER);
  const { user } = await openApp();
  await user.press(await screen.findByRole('tab', { name: 'Orvia助手' }));
  await waitUntil(() => views().length === 1);
}

test('a page with expired tokens gets new ones; if these are refused at once, the user is signed out', async () => {
  await openAssistant();
  push('openWebview', {
    source_url: `${school.address}/pages/mobile/any`,
    needAuth: true,
    hideNav: false,
    fromBridge: true,
  });
  await waitUntil(() => views().length === 2);
  const answered = (id: string) => waitUntil(() => sentToPages.some((text) => text.includes(`"responseId":"${id}"`)));
  await waitForIdle();
  // Counted once the app is idle, so that token requests made while opening don't pass for
  // renewals.
  const before = (await school.requests('oauth2/token')).length;
  const renewals = async () => (await school.requests('oauth2/token')).length - before;

  await school.tokens(TEACHER, 'expired');
  await school.fail('oauth2/token', { drop: true });
  // A renewal that is cut off is no refusal: the page still gets its answer, and the user stays
  // signed in.
  send('onTokenInvalid', {}, 'cut');
  await answered('cut');
  expect(session.isLogin).toBe(true);
  expect(await renewals()).toBe(1);

  sentToPages.length = 0;
  send('onTokenInvalid', {}, 'first');
  send('onTokenInvalid', {}, 'second');
  await answered('second');
  // Both calls share one renewal, which raises the count from 1 to 2.
  expect(await renewals()).toBe(2);
  // The script with the new tokens goes out before the answers, so a page that has its answer can
  // already use them.
  expect(sentToPages.at(0)).toContain('localStorage.setItem("access_token"');
  expect(session.isLogin).toBe(true);

  // The tokens were renewed a moment ago, so this refusal ends the session without another
  // request.
  send('onTokenInvalid');
  await waitUntil(() => !session.isLogin);
  expect(await renewals()).toBe(2);
});

test('the assistant gets its tokens by its address alone, and a new address when they have expired', async () => {
  await openAssistant();
  const address = () => views().at(-1)?.props.source.uri;
  const currentToken = async () => `ovBearer=${await storage.get('access_token')}&`;
  const first = address();
  expect(first).toContain(await currentToken());
  // With `inAddress`, no token script is put in front of the page's own scripts.
  expect(views()[0]?.props.injectedJavaScriptBeforeContentLoaded).toBe('');

  await school.tokens(TEACHER, 'expired');
  send('onTokenInvalid');
  await waitUntil(() => address() !== first);
  expect(address()).toContain(await currentToken());
  expect(session.isLogin).toBe(true);

  await school.tokens(TEACHER, 'expired');
  // Finding an address can itself refresh the tokens; `resolvePage` then sees another access token
  // and starts over.
  push('robotWeb');
  await waitUntil(() => views().length === 2);
  expect(address()).toContain(await currentToken());
});

test('a page can open other screens only while it is visible, whatever title it sends', async () => {
  await openAssistant();
  send('onOpenWebview', { url: 'https://a.example', title: { a: 1 } });
  send('onOpenWebview', { url: 'https://a.example', title: '第二次点击' });
  send('onGoBack');
  await screen.findByRole('button', { name: '刷新' });
  // The first call opened a screen and took the focus from the assistant, so its second call and
  // `onGoBack` change nothing. The missing title is that of the first call, whose object was
  // dropped.
  expect(getRootState().routes).toHaveLength(2);
  expect(getRouter()).toMatchObject({ name: 'openWebview', params: { title: undefined } });

  pop();
  await waitUntil(() => views().length === 1);
  send('onShowImage', { url: 'https://a.example/1.png', name: 7 });
  // Unlike an object, a number is kept as a title, turned into text.
  expect(getRouter()).toMatchObject({ name: 'img', params: { title: '7', item: { url: 'https://a.example/1.png' } } });
});
