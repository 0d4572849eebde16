import { readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { toWebDownload } from './download';

jest.mock('#/platform/opener', () => jest.requireActual('#/platform/opener.web'));

/** A browser opens windows only while it answers a touch. */
let isTouched: boolean;
const opened = { location: { replace: jest.fn() }, close: jest.fn(), opener: {} as object | null };
const touch = (mayOpen = true) => {
  isTouched = mayOpen;
  void toWebDownload({ name: '数学史话.mp3', quote_id: 'quote-math-talk' });
  isTouched = false;
};

beforeEach(async () => {
  jest.clearAllMocks();
  window.open = jest.fn(() => (isTouched ? opened : null)) as never;
  await startAs('13800000001');
});

test('the address of a file may take its time: the window for it is there', async () => {
  await school.delay('cloud/file_url', 300);
  touch();
  await waitUntil(() => opened.location.replace.mock.lastCall?.[0]?.includes('quote-math-talk'));
  expect(opened.opener).toBeNull();
  expect(readState(({ home }) => home.alertDialog.visible)).toBeFalsy();
});

test('a browser that opens nothing leaves the address to copy', async () => {
  touch(false);
  await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog.content.includes('复制地址'));
});

test('a file whose address cannot be had leaves no empty window', async () => {
  await school.fail('cloud/file_url', { drop: true, times: 2 });
  touch();
  await waitForToast('下载失败');
  expect(opened.close).toHaveBeenCalled();
});
