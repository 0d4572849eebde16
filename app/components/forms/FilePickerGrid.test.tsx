/*
 * Checks the attachment picker against a mocked system dialog. The first test runs each way the
 * dialog can end, and compares what `onChange` received and which toast text is in the session
 * state. The second starts with an attached file, removes it, and then disables the picker.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { getDocumentAsync } from 'expo-document-picker';
import { readState } from '#/session/session';
import { startFlows } from '../../../test/app';
import { FilePickerGrid } from './FilePickerGrid';

// Jest hoists this call above the imports, so the picker already gets the mock when it loads.
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

const report = { uri: 'file:///cache/report.pdf', name: 'report.pdf', mimeType: 'application/pdf', size: 7 };
/**
 * The same file in the shape that `onChange` receives: `mimeType` has become `type`.
 */
const picked = { uri: report.uri, name: report.name, type: report.mimeType, size: report.size };

// Columns: the name of the case, the dialog's answer, the arguments expected by `onChange`, and
// the toast. Cancelling is silent, unlike a result without files.
test.each([
  ['a file', async () => ({ canceled: false, assets: [report] }), [expect.objectContaining(picked)], ''],
  ['a cancelled dialog', async () => ({ canceled: true, assets: null }), [], ''],
  ['nothing', async () => ({ canceled: false, assets: [] }), [], '当前设备不支持该类文件的上传'],
  ['a failure', () => Promise.reject(new Error('no access')), [], '不支持上传资源'],
])('picking that ends with %s', async (_, pick, given, toast) => {
  await startFlows();
  jest.mocked(getDocumentAsync).mockImplementation(pick as never);
  const onChange = jest.fn();
  await render(<FilePickerGrid onChange={onChange} />);
  await userEvent.press(screen.getByText('上传附件'));
  // Flattening joins the arguments of all calls, so an empty list shows that no file was reported.
  expect(onChange.mock.calls.flat()).toEqual(given);
  expect(readState(({ home }) => home.remindSetting.content)).toBe(toast);
});

test('an attached file can be removed, unless the picker is disabled', async () => {
  const onChange = jest.fn();
  const { rerender } = await render(<FilePickerGrid uploadFile={picked} onChange={onChange} />);
  expect(screen.queryByText('上传附件')).toBeNull();
  screen.getByText('report.pdf');
  await userEvent.press(screen.getByRole('button', { name: '删除' }));
  expect(onChange).toHaveBeenCalledWith({});
  await rerender(<FilePickerGrid uploadFile={picked} disabled />);
  // A disabled picker still shows the attached file, but offers no button at all.
  expect(screen.queryByRole('button')).toBeNull();
});
