/*
 * Presses one ClassButton before and after its text changes and records the presses that got
 * through. The new text is pressed by touch, without a place, and by touch once the held moments
 * have ended.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { hold } from '../../../test/timers';
import { ClassButton } from './ClassButton';

test('a button that takes the place of another takes no touch that was aimed at that one', async () => {
  const moments = hold(500);
  const pressed: string[] = [];
  const button = (text: string) => <ClassButton atOnce text={text} onPress={() => pressed.push(text)} />;
  // touch(0) gives pageX 0 and pageY 0; other heights get pageX 200.
  const touch = (pageY = 700) =>
    fireEvent.press(screen.getByRole('button'), { nativeEvent: { pageX: pageY && 200, pageY } });
  await render(button('开始'));
  await touch();
  await screen.rerender(button('结束'));
  await touch();
  expect(pressed).toEqual(['开始']);
  // A screen reader says what is there, and presses without a place.
  await touch(0);
  expect(pressed).toEqual(['开始', '结束']);
  await act(() => moments.forEach((end) => void end()));
  await touch();
  expect(pressed).toEqual(['开始', '结束', '结束']);
});
