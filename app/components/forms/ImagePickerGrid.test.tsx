/*
 * Runs the picture picker through real upload code against the test school, with only the album
 * dialog mocked. Before each test a picker with one of two pictures is rendered; tests that need
 * other props rerender it. Results are observed through toasts and the `onUpload` and `onBusy`
 * callbacks.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import '../../../test/xhr';
import { ImagePickerGrid } from './ImagePickerGrid';

// Only the album dialog is replaced; the rest of the module stays real.
jest.mock('expo-image-picker', () => ({
  ...jest.requireActual('expo-image-picker'),
  launchImageLibraryAsync: jest.fn(),
}));

const MEGABYTE = 1024 * 1024;
/**
 * Sets what the album returns next. `fileSize` is independent of the content, so the limits can be
 * tested without large files.
 */
const pick = (fileSize: number) => {
  const file = new File(['picture'], 'a.png', { type: 'image/png' });
  const asset = { uri: 'file:///album/a.png', mimeType: 'image/png', fileSize, file };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [asset] } as never);
};
const onUpload = jest.fn();

// `onUpload` is shared by the tests, so calls from an earlier one must be cleared.
beforeEach(async () => {
  onUpload.mockClear();
  await startAs('13800000001');
  await render(<ImagePickerGrid maxNum={2} selectImages={[{ id: '1' }]} onUpload={onUpload} />);
});
const add = () => userEvent.press(screen.getByText('上传图片'));

test('a picture just below the size limit is uploaded, and onUpload gets its URL', async () => {
  pick(10 * MEGABYTE - 1);
  await add();
  await waitForToast('上传图片成功');
  const { url } = onUpload.mock.lastCall[0];
  expect(await (await fetch(url)).text()).toBe('picture');
});

// Exactly 10M would be refused under the default limit, so success here shows that `null` turns
// the check off.
test('without a known limit the server decides', async () => {
  await screen.rerender(<ImagePickerGrid maxNum={2} fileLimit={null} onUpload={onUpload} />);
  pick(10 * MEGABYTE);
  await add();
  await waitForToast('上传图片成功');
});

test('onBusy reports running uploads, and these count towards the maximum', async () => {
  const onBusy = jest.fn();
  await screen.rerender(<ImagePickerGrid maxNum={1} onBusy={onBusy} />);
  // Keeps the first upload running while the second press is handled; otherwise that press would
  // not meet a pending upload.
  await school.delay('file_url', 1500);
  pick(7);
  await add();
  expect(onBusy.mock.calls).toEqual([[true]]);
  await add();
  await waitForToast('上传图片最多1张');
  // The refusal toast appears while the first upload is still running, so its end must be awaited
  // separately.
  await waitUntil(() => onBusy.mock.calls.length === 2);
  expect(onBusy).toHaveBeenLastCalledWith(false);
});

test('a slow upload calls the latest onUpload handler', async () => {
  await school.delay('file_url', 200);
  pick(7);
  await add();
  // Replaces the handler while the upload is under way; the one from the start must not be called.
  const later = jest.fn();
  await screen.rerender(<ImagePickerGrid maxNum={2} onUpload={later} />);
  await waitForToast('上传图片成功');
  expect(later).toHaveBeenCalledTimes(1);
  expect(onUpload).not.toHaveBeenCalled();
});

// The third column names the server step that fails. It is undefined for the size case, which is
// refused before any upload.
test.each([
  ['of exactly 10M', 10 * MEGABYTE, undefined, '上传文件大小限制为10M'],
  ['whose upload fails', 7, 'store', '上传图片失败'],
  ['whose URL cannot be loaded', 7, 'file_url', '上传图片失败'],
])('a picture %s is not added', async (_, size, failing, text) => {
  if (failing) await school.fail(failing, { status: 500 });
  pick(size);
  await add();
  await waitForToast(text);
  expect(onUpload).not.toHaveBeenCalled();
});
