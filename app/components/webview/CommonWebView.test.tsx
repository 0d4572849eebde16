import { screen, waitFor } from '@testing-library/react-native';
import { getRootState, getRouter, pop } from '#/session/navigation';
import { session } from '#/session/session';
import { openApp, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { sentToPages } from '../../../test/native';
import { school } from '../../../test/school';

const TEACHER = '13800000001';

/** Sends what the assistant's page would send to the app. */
async function openAssistant() {
  await startAs(TEACHER);
  const { user } = await openApp();
  await user.press(await screen.findByRole('tab', { name: 'Orvia助手' }));
  const [view] = await waitFor(() => {
    const found = screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    expect(found).toHaveLength(1);
    return found;
  });
  return (handlerName: string, data?: unknown, callbackId?: string) =>
    view?.props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName, data, callbackId }) } });
}

test('a page with expired tokens gets new ones; if these are refused at once, the user is signed out', async () => {
  const send = await openAssistant();
  const answered = (id: string) => waitUntil(() => sentToPages.some((text) => text.includes(`"responseId":"${id}"`)));
  await waitForIdle();
  const before = (await school.requests('oauth2/token')).length;
  const renewals = async () => (await school.requests('oauth2/token')).length - before;

  await school.tokens(TEACHER, 'expired');
  await school.fail('oauth2/token', { drop: true });
  send('onTokenInvalid', {}, 'cut');
  await answered('cut');
  expect(session.isLogin).toBe(true);
  expect(await renewals()).toBe(1);

  sentToPages.length = 0;
  send('onTokenInvalid', {}, 'first');
  send('onTokenInvalid', {}, 'second');
  await answered('second');
  expect(await renewals()).toBe(2);
  expect(sentToPages.at(0)).toContain('localStorage.setItem("access_token"');
  expect(session.isLogin).toBe(true);

  send('onTokenInvalid');
  await waitUntil(() => !session.isLogin);
  expect(await renewals()).toBe(2);
});

test('a page can open other screens only while it is visible, whatever title it sends', async () => {
  const send = await openAssistant();
  send('onOpenWebview', { url: 'https://a.example', title: { a: 1 } });
  send('onOpenWebview', { url: 'https://a.example', title: '第二次点击' });
  send('onGoBack');
  await screen.findByRole('button', { name: '刷新' });
  expect(getRootState().routes).toHaveLength(2);
  expect(getRouter()).toMatchObject({ name: 'openWebview', params: { title: undefined } });

  pop();
  send('onShowImage', { url: 'https://a.example/1.png', name: 7 });
  expect(getRouter()).toMatchObject({ name: 'img', params: { title: '7', item: { url: 'https://a.example/1.png' } } });
});
