import { baseOf } from './textVersions';

test.each([
  ['has only added words', ['一', '一我', '一我们'], '一我们他', 2],
  ['had not seen the newest words', ['一', '一我', '一我们'], '一我他', 1],
  ['has taken out a part of them', ['一', '一大家请带', '一大家请带课本和尺'], '一大家课本和尺', 2],
  ['has taken out older ones', ['一二三四五六', '一二三四五六我们'], '我们', 1],
  ['happens to use the same letters', ['一', '一请大家课'], '一本周请助教整理大家的问题', 0],
])('others have written on the version that differs least: who %s', (_, versions, found, expected) => {
  expect(baseOf(versions, found)).toBe(expected);
});
