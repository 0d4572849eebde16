/*
 * Checks how layers behave together once a `LayerHost` renders them: which one the back key
 * closes, what screen readers and touches can reach, and what is left after closing or failing.
 * Most tests keep `open` fixed and only record the calls of `onClose`, since a layer merely asks
 * its owner to close it. Tests of closing rerender the same tree with another `open`, so that the
 * effects of `Layer` run as they do in the app.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { useState } from 'react';
import { DeviceEventEmitter, Text, TextInput } from 'react-native';
import { wait } from '#/platform/wait';
import { Button } from '../basics/Button';
import { CustomSelect } from '../forms/CustomSelect';
import { CustomAlertDialog } from './CustomAlertDialog';
import { DialogButton, DialogCard } from './DialogCard';
import { Layer, LayerHost } from './Layer';

/**
 * Emits the event by which React Native reports Android's back key. `act` lets the resulting state
 * changes render before the test goes on.
 */
const pressBackKey = () => act(() => DeviceEventEmitter.emit('hardwareBackPress'));

test('the back key closes the top layer, and does nothing while a toast shows', async () => {
  const closed: string[] = [];
  // The dialog comes before the sheet, so by order of opening the sheet would be on top. Only the
  // sorting by level puts the dialog above it.
  const layers = (toast: boolean) => (
    <LayerHost>
      <Layer open level="dialog" onClose={() => closed.push('dialog')}>
        <Text>对话框</Text>
      </Layer>
      <Layer open onClose={() => closed.push('sheet')}>
        <Text>选择</Text>
      </Layer>
      <Layer open={toast} level="toast" onClose={() => closed.push('toast')}>
        <Text>提示</Text>
      </Layer>
    </LayerHost>
  );
  await render(layers(true));
  // The toast is the top layer now, and the host's handler consumes the key without asking any
  // layer to close.
  await pressBackKey();
  expect(closed).toEqual([]);
  await screen.rerender(layers(false));
  await pressBackKey();
  expect(closed).toEqual(['dialog']);
});

// A sheet makes the screen behind it inert. A toast is left out when the host looks for the top
// modal layer, so it blocks nothing.
test.each([
  ['sheet', false],
  ['toast', true],
] as const)('screen readers get to the screen behind a %s: %s', async (level, reached) => {
  await render(
    <LayerHost>
      <Button text="提交" />
      <Layer open level={level}>
        <Text>上面</Text>
      </Layer>
    </LayerHost>,
  );
  // Role queries skip elements hidden from accessibility, so the count tells whether a screen
  // reader can reach the button.
  expect(screen.queryAllByRole('button', { name: '提交' })).toHaveLength(reached ? 1 : 0);
});

// What opens inside a dialog gets at least the dialog's level from the `MinLevel` context. As the
// later layer of that level it then lies on top and gets the back key first.
test('the back key closes a select inside a dialog before the dialog', async () => {
  const onClose = jest.fn();
  await render(
    <LayerHost>
      <Layer open level="dialog" onClose={onClose}>
        <CustomSelect data={[{ label: '助教', value: 2 }]} />
      </Layer>
    </LayerHost>,
  );
  await fireEvent.press(screen.getByText('请选择'));
  expect(screen.getByText('助教')).toBeOnTheScreen();
  await pressBackKey();
  expect(screen.queryByText('助教')).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
});

test('an answer closes the alert dialog before its handler runs; closing the dialog runs none', async () => {
  const done: string[] = [];
  const actions = [{ text: '是', onPress: () => done.push('deleted') }, { text: '否' }];
  await render(
    <LayerHost>
      <CustomAlertDialog
        alertDialog={{ visible: true, title: '提示', content: '是否确定删除？', actions }}
        clearAlertDialog={() => done.push('closed')}
      />
    </LayerHost>,
  );
  // `visible` stays true whatever is recorded, so the dialog is still there for the next press.
  // The cross, a touch outside and an answer without a handler each add one `closed`.
  await fireEvent.press(screen.getByRole('button', { name: '关闭' }));
  await fireEvent.press(screen.getByTestId('outside'));
  await fireEvent.press(screen.getByText('否'));
  expect(done).toEqual(['closed', 'closed', 'closed']);
  await fireEvent.press(screen.getByText('是'));
  // Skips the three entries from above; the order of the other two shows that closing comes first.
  expect(done.slice(3)).toEqual(['closed', 'deleted']);
});

// A title of blanks counts as no title, and `hideClose` removes the cross even where there is a
// title.
test.each([
  [{ title: ' ', content: '已归档' }, 0],
  [{ title: '提示', content: '' }, 1],
  [{ title: '提示', content: '', hideClose: true }, 0],
])('a dialog has a close button only if it has a title (%j)', async (dialog, crosses) => {
  await render(
    <LayerHost>
      <CustomAlertDialog alertDialog={{ visible: true, actions: [{ text: '知道了' }], ...dialog }} />
    </LayerHost>,
  );
  expect(screen.queryAllByRole('button', { name: '关闭' })).toHaveLength(crosses);
});

test('a dialog that fades out ignores touches, and then unmounts', async () => {
  const onPress = jest.fn();
  const dialog = (open: boolean) => (
    <LayerHost>
      <DialogCard open={open} title="提示">
        <DialogButton text="删除" onPress={onPress} />
      </DialogCard>
    </LayerHost>
  );
  await render(dialog(true));
  await fireEvent.press(screen.getByText('删除'));
  await screen.rerender(dialog(false));
  // The button is still mounted during the fade-out but already hidden from accessibility, so a
  // plain query wouldn't find it.
  const fading = screen.getByText('删除', { includeHiddenElements: true });
  await fireEvent.press(fading);
  expect(onPress).toHaveBeenCalledTimes(1);
  // The layer is removed in the callback at the end of the fade-out, so its absence has to be
  // waited for.
  await waitFor(() => expect(screen.queryByText('删除', { includeHiddenElements: true })).toBeNull());
});

/**
 * The text lives only in this component's state, so it survives only as long as the field stays
 * mounted.
 */
function Field() {
  const [text, setText] = useState('');
  return <TextInput placeholder="班级" value={text} onChangeText={setText} />;
}

test('a layer that is kept shows the same content when it opens again', async () => {
  const layer = (open: boolean) => (
    <LayerHost>
      <Layer isKept open={open}>
        <Field />
      </Layer>
    </LayerHost>
  );
  await render(layer(true));
  await fireEvent.changeText(screen.getByPlaceholderText('班级'), '三班');
  await screen.rerender(layer(false));
  // Outlasts the fade-out of 120 ms, after which a layer that isn't kept would have been removed.
  await act(() => wait(200));
  expect(screen.queryByPlaceholderText('班级')).toBeNull();
  await screen.rerender(layer(true));
  expect(screen.getByPlaceholderText('班级').props.value).toBe('三班');
});

const record: { name?: string } = {};
/**
 * Throws as long as `record` has no name, because `trim` is then called on undefined. Setting the
 * name lets the same component render.
 */
const Fragile = () => <Text>{(record.name as string).trim()}</Text>;

test('a layer that throws while rendering shows nothing, and does not block the screen behind it', async () => {
  // React logs errors that a boundary catches; this keeps the expected one out of the test output.
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const layer = (open: boolean) => (
    <LayerHost>
      <Button text="提交" />
      <Layer open={open}>
        <Fragile />
      </Layer>
    </LayerHost>
  );
  await render(layer(true));
  expect(screen.getByRole('button', { name: '提交' })).toBeTruthy();
  // The backdrop is rendered inside the error boundary too, so no invisible surface is left to
  // catch touches.
  expect(screen.queryByTestId('outside')).toBeNull();
  // Closing a failed layer removes it at once. The next opening gets a new id, and so a new
  // boundary that tries the content again.
  await screen.rerender(layer(false));
  record.name = '公告';
  await screen.rerender(layer(true));
  expect(screen.getByText('公告')).toBeTruthy();
});
