/*
 * Moves fake time to the edges of a 500 ms delay to show replacement and cancelling.
 */
import { renderHook } from '@testing-library/react-native';
import { useTimeout } from './useTimeout';

test('only the last of several callbacks runs, and none after unmounting', async () => {
  jest.useFakeTimers();
  const { result, unmount } = await renderHook(useTimeout);
  const calls: string[] = [];
  const schedule = (work: string) => result.current(() => calls.push(work), 500);
  schedule('first');
  jest.advanceTimersByTime(499);
  schedule('second');
  // Now 998 ms have passed, so the first callback would have run at 500 had it not been replaced.
  jest.advanceTimersByTime(499);
  expect(calls).toEqual([]);
  jest.advanceTimersByTime(1);
  schedule('third');
  await unmount();
  jest.advanceTimersByTime(500);
  expect(calls).toEqual(['second']);
  jest.useRealTimers();
});
