/*
 * Checks how `toWebDownload` works with the web opener when the browser grants a window only
 * during a tap. An empty window opens at once and gets its address after loading; it closes if
 * loading fails, and a blocked window leads to the dialog for copying.
 */
import { readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { toWebDownload } from './download';

jest.mock('#/platform/opener', () => jest.requireActual('#/platform/opener.web'));

/** Browsers only allow a new window while they handle a tap. */
let isTouched: boolean;
const opened = { location: { replace: jest.fn() }, close: jest.fn(), opener: {} as object | null };
const touch = (mayOpen = true) => {
  // The flag is true only while the call runs synchronously. A `window.open` after the first
  // `await` that really waits would find it false and get null, as in a browser.
  isTouched = mayOpen;
  void toWebDownload({ name: '数学史话.mp3', quote_id: 'quote-math-talk' });
  isTouched = false;
};

beforeEach(async () => {
  jest.clearAllMocks();
  window.open = jest.fn(() => (isTouched ? opened : null)) as never;
  await startAs('13800000001');
});

test('the window opens with the tap, even if the address of the file loads slowly', async () => {
  await school.delay('cloud/file_url', 300);
  touch();
  await waitUntil(() => opened.location.replace.mock.lastCall?.[0]?.includes('quote-math-talk'));
  expect(opened.opener).toBeNull();
  expect(readState(({ home }) => home.alertDialog.visible)).toBeFalsy();
});

test('if the browser blocks the window, the user can copy the address', async () => {
  touch(false);
  await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog.content.includes('复制地址'));
});

test('if the address cannot be loaded, the empty window closes', async () => {
  await school.fail('cloud/file_url', { drop: true, times: 2 });
  touch();
  await waitForToast('下载失败');
  expect(opened.close).toHaveBeenCalled();
});
