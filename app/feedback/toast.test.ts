/*
 * Tests the toasts through the store's remindSetting while a fake clock drives their timers. Since
 * all toasts share one timer, the cases look for a leftover timeout that hides a later toast. The
 * withSpinner cases add its repeating tick, which shows the spinner and must respect toasts from
 * the work itself.
 */
import { readState } from '#/session/session';
import { startFlows } from '../../test/app';
import { toast_cancel, toast_fail, toast_info, toast_loading, toast_success, withSpinner } from './toast';

beforeEach(async () => {
  await startFlows();
  jest.useFakeTimers();
});

const shown = () => readState(({ home }) => (home.remindSetting.visible ? home.remindSetting.content : ''));

test.each([
  [
    'stays for its own time, not for that of the previous one',
    () => toast_success('一'),
    () => toast_info('二', 3),
    3000,
  ],
  ['replaces a loading toast', () => toast_loading('忙'), () => toast_fail('二'), 1500],
  [
    'shown by the callback of a loading toast replaces that one',
    () => {},
    () => toast_loading('忙', 1, () => toast_info('二', 3)),
    3000,
  ],
])('a toast %s', (_, first, second, time) => {
  first();
  // A first toast of 1.5 s has 500 ms left here, so if its timer survived, the second would vanish
  // too early.
  jest.advanceTimersByTime(1000);
  second();
  jest.advanceTimersByTime(time - 1);
  expect(shown()).toBe('二');
  jest.advanceTimersByTime(1);
  expect(shown()).toBe('');
});

test('a cancelled loading toast does not hide a later toast when its time is up', () => {
  toast_loading('页面加载中...');
  jest.advanceTimersByTime(2000);
  toast_cancel();
  expect(shown()).toBe('');
  toast_info('二', 9);
  // The clock now stands at 8 s, past the 6 s after which the loading toast would have ended by
  // itself.
  jest.advanceTimersByTime(6000);
  expect(shown()).toBe('二');
});

test.each<[string, number, () => void, string[], begin?: () => void]>([
  ['that is quick shows no spinner', 100, () => {}, ['', '']],
  ['that takes longer shows a spinner until it ends', 1000, () => {}, ['忙', '']],
  ['may end with a toast, which stays', 1000, () => toast_success('删除成功'), ['忙', '删除成功']],
  ['that fails at once keeps its error toast', 1000, () => {}, ['网络', ''], () => toast_fail('网络', 1)],
])('withSpinner: work %s', async (_, time, end, seen, begin = () => {}) => {
  const work = withSpinner(() => {
    begin();
    // `end` runs before the promise resolves, so its toast is already up when withSpinner decides
    // whether to close the spinner.
    return new Promise<void>((done) => setTimeout(() => done(end()), time));
  }, '忙');
  // Just past the first tick at 150 ms: work of 100 ms has already ended by then.
  await jest.advanceTimersByTimeAsync(200);
  const during = shown();
  await jest.advanceTimersByTimeAsync(time);
  await work;
  expect([during, shown()]).toEqual(seen);
});

test('withSpinner: the spinner comes back after another toast, and stays as long as the work takes', async () => {
  const work = withSpinner(() => new Promise((done) => setTimeout(done, 20_000)), '忙');
  toast_fail('网络', 1);
  await jest.advanceTimersByTimeAsync(500);
  expect(shown()).toBe('网络');
  await jest.advanceTimersByTimeAsync(1000);
  expect(shown()).toBe('忙');
  // The spinner shown at 1.05 s runs out at 11.05 s, and the tick at 11.1 s brings it back, so it
  // is up at 19.5 s.
  await jest.advanceTimersByTimeAsync(18_000);
  expect(shown()).toBe('忙');
  await jest.advanceTimersByTimeAsync(1000);
  await work;
  expect(shown()).toBe('');
});
