/*
 * Runs both countdown components on fake timers, and checks the text after a wait and how often
 * onEnd is called.
 */
import { act, render, screen } from '@testing-library/react-native';
import { TimeCountdown, TimeMillCountdown } from './TimeCountdown';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

// The first component takes seconds, the second milliseconds: 2000 less a wait of 1900 leaves 100,
// shown as 00:00.1.
test.each([
  [TimeCountdown, 3, 3000, '00:00:00'],
  [TimeCountdown, -5, 0, '00:00:00'],
  [TimeMillCountdown, 2000, 1900, '00:00.1'],
  [TimeMillCountdown, 250, 0, '00:00.2'],
])('counts down and ends once (%#)', async (Countdown, time, wait, shown) => {
  const onEnd = jest.fn();
  await render(<Countdown time={time} onEnd={onEnd} />);
  await act(() => jest.advanceTimersByTime(wait));
  expect(screen.getByText(shown)).toBeOnTheScreen();
  expect(onEnd).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTime(20_000));
  expect(onEnd).toHaveBeenCalledTimes(1);
});

test('follows the clock after the device has slept, and does not call onEnd once unmounted', async () => {
  const onEnd = jest.fn();
  const { unmount } = await render(<TimeCountdown time={60} onEnd={onEnd} />);
  // Moves the clock without running any timer. With the second that follows, 41 of 60 seconds are
  // gone, which leaves 19.
  jest.setSystemTime(Date.now() + 40_000);
  await act(() => jest.advanceTimersByTime(1000));
  expect(screen.getByText('00:00:19')).toBeOnTheScreen();
  await unmount();
  jest.advanceTimersByTime(60_000);
  expect(onEnd).not.toHaveBeenCalled();
});
