/*
 * Drives the rename dialog through its ref, as a screen would, inside a `LayerHost`. The tests
 * cover which names reach `onChange`, when the dialog closes or stays open after an answer, and
 * what the back key does.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { startFlows, waitForToast, waitUntil } from '../../../test/app';
import { closeTopLayer, LayerHost } from './Layer';
import { UpdateTitleModal, type UpdateTitleModalRef } from './UpdateTitleModal';

/**
 * Returns the `onChange` mock, whose answer decides whether the dialog closes; the default one
 * returns nothing, which counts as success.
 */
async function open(request: Partial<Parameters<UpdateTitleModalRef['show']>[0]>, onChange = jest.fn()) {
  const modal = createRef<UpdateTitleModalRef>();
  await render(
    <LayerHost>
      <UpdateTitleModal ref={modal} onChange={onChange} />
    </LayerHost>,
  );
  await act(() => modal.current?.show({ title: '重命名', placeholder: '请输入名字', ...request }));
  return onChange;
}
const type = (text: string) => fireEvent.changeText(screen.getByPlaceholderText('请输入名字'), text);
const confirm = () => fireEvent.press(screen.getByText('确定'));

test('a blank name is rejected, also if there was none before', async () => {
  await startFlows();
  const onChange = await open({ data: { id: '7' } });
  await confirm();
  await waitForToast('请输入名字');
  await type(' 线性代数');
  await confirm();
  // The leading space is still there: trimming only serves to detect blank names.
  expect(onChange.mock.calls).toEqual([[' 线性代数', { id: '7' }]]);
  expect(screen.queryByText('重命名')).toBeNull();
});

test.each([
  ['whose response was lost', undefined],
  ['that was refused', { success: false, code: 50001, message: '' }],
])('after a name %s the dialog stays open, and only then sends the old one, too', async (_, answer) => {
  await startFlows();
  const onChange = await open({ name: '旧' }, jest.fn().mockResolvedValue(answer));
  for (const name of ['新', '旧']) {
    await type(name);
    await confirm();
  }
  // After a failed attempt the stored name is uncertain, so even the initial 旧 must be sent again.
  // In a fresh dialog the same name is unchanged and isn't sent.
  expect(onChange.mock.calls.map(([name]) => name)).toEqual(['新', '旧']);
  const unchanged = await open({ name: '旧' });
  await confirm();
  expect(unchanged).not.toHaveBeenCalled();
});

test('the back key closes it, but asks first if there is unsaved text', async () => {
  await startFlows();
  const dialog = () => screen.queryByText('重命名');
  await open({ name: '旧' });
  await type('新');
  await act(() => void closeTopLayer());
  await waitUntil(({ home }) => home.alertDialog.content.startsWith('填写的内容还没有提交'));
  expect(dialog()).not.toBeNull();
  // Typing the old name again leaves nothing unsaved, so this time the back key closes the dialog
  // without asking.
  await type('旧');
  await act(() => void closeTopLayer());
  expect(dialog()).toBeNull();
});

// The emoji takes two code units, so a cut at 255 would split it and 254 letters remain. `a/b` is
// short enough to survive truncation unchanged and is still refused, and a limit of 0 leaves all
// 300 letters, which the rules refuse.
test.each([
  [255, 'a'.repeat(300), 'a'.repeat(255)],
  [255, `${'a'.repeat(254)}😀`, 'a'.repeat(254)],
  [255, 'a/b', undefined],
  [0, 'a'.repeat(300), undefined],
])(
  'a name that the rules reject is truncated to %d characters, or not submitted',
  async (maxLength, typed, confirmed) => {
    const rules = (name: string) => name.length <= 255 && !name.includes('/');
    const onChange = await open({ name: '旧', maxLength, rules });
    await type(typed);
    await confirm();
    expect(onChange.mock.calls).toEqual(confirmed ? [[confirmed, undefined]] : []);
  },
);
