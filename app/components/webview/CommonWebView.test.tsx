import { screen, waitFor } from '@testing-library/react-native';
import { getRootState, getRouter, pop } from '#/session/navigation';
import { openApp, startAs } from '../../../test/app';

/** Sends what the assistant's page would send to the app. */
async function openAssistant() {
  await startAs('13800000001');
  const { user } = await openApp();
  await user.press(await screen.findByRole('tab', { name: 'Orvia助手' }));
  const [view] = await waitFor(() => {
    const found = screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    expect(found).toHaveLength(1);
    return found;
  });
  return (handlerName: string, data?: unknown) =>
    view?.props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName, data }) } });
}

test('a page opens others, whatever it calls them, but only while it shows', async () => {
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
