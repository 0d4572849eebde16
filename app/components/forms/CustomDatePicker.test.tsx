/*
 * Opens the picker through its ref, turns wheels by scroll events and checks what `onChange`
 * receives. Expected dates count months from 0, so 4 is May.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { LayerHost } from '../dialogs/Layer';
import { CustomDatePicker, type CustomDatePickerRef } from './CustomDatePicker';

/**
 * Has to match the height of a row in `Wheel`, since a wheel is turned to an item by scrolling to
 * its index times this height.
 */
const ROW_HEIGHT = 40;
const scrollWheel = (wheel: string, index: number) =>
  fireEvent.scroll(screen.getByTestId(wheel), { nativeEvent: { contentOffset: { x: 0, y: index * ROW_HEIGHT } } });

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

test('returns the initial time unchanged, including the seconds', async () => {
  const onChange = await open({ value: '2026-05-31 07:08:09', field: 'end', title: '截止时间' });
  await fireEvent.press(screen.getByText('确定'));
  expect(onChange.mock.calls).toEqual([['end', new Date(2026, 4, 31, 7, 8, 9)]]);
  expect(screen.queryByText('截止时间')).toBeNull();
});

test('the 31st becomes the last day of a shorter month, and confirming does not wait for the wheels to stop', async () => {
  const onChange = await open({ value: '2026-05-31 07:08:09', mode: 'datetime' });
  // Index 1 is February, which has 28 days in 2026. The button is pressed without waiting, so the
  // result must not depend on the delayed update of the wheels.
  await scrollWheel('月', 1);
  await scrollWheel('分', 30);
  await fireEvent.press(screen.getByText('确定'));
  // Without a `field`, the first argument is an empty string; the 9 seconds come from the initial
  // time.
  expect(onChange.mock.calls).toEqual([['', new Date(2026, 1, 28, 7, 30, 9)]]);
});

test('starts at the current time without a date, and cancelling does not call onChange', async () => {
  // An empty string counts as no date.
  const onChange = await open({ value: '' });
  expect(screen.getByRole('slider', { name: '年' })).toHaveAccessibilityValue({
    text: `${new Date().getFullYear()}年`,
  });
  await fireEvent.press(screen.getByText('取消'));
  expect(onChange).not.toHaveBeenCalled();
});
