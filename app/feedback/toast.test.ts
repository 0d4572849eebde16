import { select } from '#/session/session';
import { startFlows } from '../../test/app';
import { needAnswer, toast_cancel, toast_fail, toast_info, toast_loading, toast_success } from './toast';

beforeEach(async () => {
  await startFlows();
  jest.useFakeTimers();
});

const shown = () => select(({ home }) => (home.remindSetting.visible ? home.remindSetting.content : ''));

test.each([
  [
    'stays for its own time, not for that of the one before',
    () => toast_success('一'),
    () => toast_info('二', 3),
    3000,
  ],
  ['takes the place of a busy one', () => toast_loading('忙'), () => toast_fail('二'), 1500],
  ['outlives the busy one whose work it ends', () => {}, () => toast_loading('忙', 1, () => toast_info('二', 3)), 3000],
])('a toast %s', (_, first, second, time) => {
  first();
  jest.advanceTimersByTime(1000);
  second();
  jest.advanceTimersByTime(time - 1);
  expect(shown()).toBe('二');
  jest.advanceTimersByTime(1);
  expect(shown()).toBe('');
});

test('a busy toast goes when its work is over, and its time cuts off no later one', () => {
  toast_loading('页面加载中...');
  jest.advanceTimersByTime(2000);
  toast_cancel();
  expect(shown()).toBe('');
  toast_info('二', 9);
  jest.advanceTimersByTime(6000);
  expect(shown()).toBe('二');
});

test('a lost answer is told once, also while an older failure shows', async () => {
  toast_fail('账号或密码错误');
  await needAnswer(Promise.resolve(undefined));
  expect(shown()).toBe('网络请求失败，请检查网络！');
  await needAnswer(Promise.resolve().then(() => toast_fail('网络连接超时！')));
  expect(shown()).toBe('网络连接超时！');
});
