/*
 * Checks what `WebFrame` passes to the native web view and how it answers that view's events. No
 * page loads here: a test renders the frame, reads the web view's props through `view()` and calls
 * the handlers as the system would. Since `view()` looks at the current tree, it has to be called
 * again after a change.
 */
import { runInNewContext } from 'node:vm';
import { act, render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import type { WebViewProps } from 'react-native-webview';
import { startFlows, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { WebFrame } from './WebFrame';

const element = () => screen.container.queryAll(({ props }) => 'source' in props)[0];
const view = () => element()?.props as WebViewProps;

test('on Android an empty page of the same origin runs the first script before the page itself loads', async () => {
  // The quote and the closing tag would end the string or the script early if the entry page
  // contained them unescaped.
  const address = 'https://school.example/#/exam?title="</script>';
  await render(<WebFrame address={address} before="steps.push('before')" />);
  const { html = '', baseUrl = '' } = view().source as { html?: string; baseUrl?: string };
  expect(new URL(baseUrl).origin).toBe('https://school.example');
  // With the same path only the hash would change, and nothing would load.
  expect(new URL(baseUrl).pathname).not.toBe('/');

  const steps: string[] = [];
  const location = { replace: (to: string) => steps.push(to) };
  // Runs the entry page's scripts in their order with shared `steps` and `location`, where
  // `replace` records the address instead of navigating. An unescaped closing tag would also cut
  // the match short, and the address would be missing from `steps`.
  for (const [, script = ''] of html.matchAll(/<script>(.*?)<\/script>/g)) runInNewContext(script, { steps, location });
  expect(steps).toEqual(['before', address]);

  // `new URL` throws on this address. The frame must still render a web view for it.
  await render(<WebFrame address="https://[" before="steps.push('before')" />);
  expect(view()).toBeTruthy();
});

test("only the school's pages get the app's permissions, and a page shows as loading until it has loaded", async () => {
  await startFlows();
  await render(<WebFrame address="https://other.example/" />);
  expect(view().geolocationEnabled).toBe(false);
  await render(<WebFrame address={`${school.address}/exam`} before="1" />);
  expect(view().geolocationEnabled).toBe(true);

  const loaded = (url: string) => act(() => view().onLoadEnd?.({ nativeEvent: { url } } as never));
  // With `before` set, the entry page finishes first. Its URL ends with the entry path, so the
  // loading view stays until the exam page itself has finished.
  await loaded((view().source as { baseUrl: string }).baseUrl);
  screen.getByLabelText('加载中');
  await loaded(`${school.address}/exam`);
  expect(screen.queryByLabelText('加载中')).toBeNull();
});

test.each(['onRenderProcessGone', 'onContentProcessDidTerminate'] as const)(
  'a page whose process the system has ended loads again in a new view (%s)',
  async (event) => {
    await render(<WebFrame address="https://other.example/" />);
    const first = element();
    await act(() => view().onLoadEnd?.({ nativeEvent: { url: 'https://other.example/' } } as never));
    // A finished load keeps the element. The event below raises the attempt in the frame's `key`,
    // so React mounts a new view, which starts as loading again.
    expect(element()).toBe(first);
    await act(() => view()[event]?.({} as never));
    expect(element()).not.toBe(first);
    screen.getByLabelText('加载中');
  },
);

test('only web pages open inside the frame, and links to other apps only after a check', async () => {
  const opened = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await startFlows();
  await render(<WebFrame address="file:///sdcard/Download/page.html" />);
  expect(screen.getByText('无法载入当前页面')).toBeTruthy();

  await render(<WebFrame address="https://school.example/" />);
  const asks = (url: string) => view().onShouldStartLoadWithRequest?.({ url } as never);
  expect(['https://other.example/', 'about:blank', 'file:///etc/hosts', 'intent://pay'].map(asks)).toEqual([
    true,
    true,
    false,
    false,
  ]);
  // The refusal returns at once, while `toOpenLink` goes on by itself, so the test has to wait for
  // its dialog.
  await waitUntil(({ home }) => home.alertDialog.visible);
  const opensWindow = (targetUrl: string) => view().onOpenWindow?.({ nativeEvent: { targetUrl } } as never);
  for (const address of ['intent://pay', 'https://other.example/']) opensWindow(address);
  // The two addresses that the frame accepted never reach `openURL`, and neither do `file:` and
  // `intent:` without an answer to the dialog.
  expect(opened.mock.calls).toEqual([['https://other.example/']]);
});

test('on an iPhone, a link to a PDF leaves the page as it is', async () => {
  const opened = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  const url = 'https://school.example/notes.pdf?page=2';
  await render(<WebFrame address={url} />);
  const starts = (navigationType: string) => view().onShouldStartLoadWithRequest?.({ url, navigationType } as never);
  // A PDF may be the frame's own address, so its first load passes. After a click the same URL
  // goes to the system, and its query doesn't hide the file type.
  expect(['other', 'click'].map(starts)).toEqual([true, false]);
  expect(opened).toHaveBeenLastCalledWith(url);
});
