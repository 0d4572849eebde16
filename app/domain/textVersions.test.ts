/*
 * Checks how the text from the server is traced back to the local version that others started
 * from, and how further typing is merged into the latest version. The expected numbers are indexes
 * into `versions`, oldest first.
 */
import { findBase, mergeLocal } from './textVersions';

test.each([
  ['has only added words', ['一', '一我', '一我们'], '一我们他', 2],
  ['had not seen the newest words', ['一', '一我', '一我们'], '一我他', 1],
  ['has taken out a part of them', ['一', '一大家请带', '一大家请带课本和尺'], '一大家课本和尺', 2],
  ['has taken out older ones', ['一二三四五六', '一二三四五六我们'], '我们', 1],
  ['happens to use the same letters', ['一', '一请大家课'], '一本周请助教整理大家的问题', 0],
  [
    'happens to begin with the same letter',
    ['一', '一我们预习第三章', '一我们预习第三章函'],
    '一我们预习第三章连续函数',
    1,
  ],
])('the base is the version that differs least, if the other writer %s', (_, versions, found, expected) => {
  // By default the last version counts as stood and seen. In the first case, 他 costs 4 for the
  // place and 1 for the letter after version 2; version 1 needs two letters, which makes 6, and
  // version 0 needs three, which makes 7.
  expect(findBase(versions, found)).toBe(expected);
});

// Version 1 is ruled out if it is later than `stood` and its new words are split, except between
// lines. 没有课 differs from both versions by 11, two places and three letters, so that `seen`
// decides.
test.each<[string, string[], string, stood: number, seen: number, expected: number]>([
  ['the same words among others of their own', ['一', '一请大家交作业'], '一请大家周五之前交作业', 0, 0, 0],
  ['something into the words that they have read', ['一', '一请大家交作业'], '一请大家周五之前交作业', 1, 0, 1],
  [
    'a line of their own between two that have just come',
    ['一', '一课前预习\n带课本'],
    '一二课前预习\n没有课\n带课本',
    0,
    0,
    1,
  ],
  ['another line in the place of one with new words', ['一二三', '一二三请预习'], '没有课', 1, 0, 0],
  ['the same after they have read them', ['一二三', '一二三请预习'], '没有课', 1, 1, 1],
])('the base version, if others have written %s', (_, versions, found, stood, seen, expected) => {
  expect(findBase(versions, found, stood, seen)).toBe(expected);
});

test('typing continues after the own words, even if others have typed the same ones', () => {
  // 第三 stands twice in the latest version: first the words typed here, then those of others, which
  // `before` doesn't have yet. The new 章 has to land after the first.
  const versions = ['一第三题的图', '一预习第三第三题的图'];
  expect(mergeLocal(versions, '一预习第三', '一预习第三章')).toBe('一预习第三章第三题的图');
  // Questions take the other branch of `mergeLocal`, which passes the arguments to `merge` in
  // another order, but must give the same title.
  const question = (title: string) => [{ id: 'q', type: 6, title }];
  const changed = mergeLocal(versions.map(question), question('一预习第三'), question('一预习第三章'));
  expect(changed).toEqual(question('一预习第三章第三题的图'));
});
