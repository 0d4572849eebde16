import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { LayerHost } from '../dialogs/Layer';
import { CustomDatePicker, type CustomDatePickerRef } from './CustomDatePicker';

const ROW = 40;
const turn = (wheel: string, place: number) =>
  fireEvent.scroll(screen.getByTestId(wheel), { nativeEvent: { contentOffset: { x: 0, y: place * ROW } } });

async function open(request: Parameters<CustomDatePickerRef['show']>[0]) {
  const picker = createRef<CustomDatePickerRef>();
  const onChange = jest.fn<void, [string, Date]>();
  await render(
    <LayerHost>
      <CustomDatePicker ref={picker} onChange={onChange} />
    </LayerHost>,
  );
  await act(() => picker.current?.show(request));
  return onChange;
}

test('hands back the very time that it was shown with', async () => {
  const onChange = await open({ value: '2026-05-31 07:08:09', field: 'end', title: '截止时间' });
  await fireEvent.press(screen.getByText('确定'));
  expect(onChange.mock.calls).toEqual([['end', new Date(2026, 4, 31, 7, 8, 9)]]);
  expect(screen.queryByText('截止时间')).toBeNull();
});

test('a shorter month takes its last day, and the answer does not wait until the wheels rest', async () => {
  const onChange = await open({ value: '2026-05-31 07:08:09', mode: 'datetime' });
  await turn('月', 1);
  await turn('分', 30);
  await fireEvent.press(screen.getByText('确定'));
  expect(onChange.mock.calls).toEqual([['', new Date(2026, 1, 28, 7, 30, 9)]]);
});

test('starts from now without a date, and gives nothing when it is left', async () => {
  const onChange = await open({ value: '' });
  expect(screen.getByRole('slider', { name: '年' })).toHaveAccessibilityValue({
    text: `${new Date().getFullYear()}年`,
  });
  await fireEvent.press(screen.getByText('取消'));
  expect(onChange).not.toHaveBeenCalled();
});
