import { renderHook } from '@testing-library/react-native';
import { useTimeout } from './useTimeout';

test('of several works in a row only the last is done, and none once the screen has closed', async () => {
  jest.useFakeTimers();
  const { result, unmount } = await renderHook(useTimeout);
  const done: string[] = [];
  const put = (work: string) => result.current(() => done.push(work), 500);
  put('first');
  jest.advanceTimersByTime(499);
  put('second');
  jest.advanceTimersByTime(499);
  expect(done).toEqual([]);
  jest.advanceTimersByTime(1);
  put('third');
  await unmount();
  jest.advanceTimersByTime(500);
  expect(done).toEqual(['second']);
  jest.useRealTimers();
});
