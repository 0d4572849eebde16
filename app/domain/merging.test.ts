import { hasSeen, mergeQuestions, mergeTexts } from './merging';
import type { Question } from './questions';

const rich = (...lines: (string | object)[]) =>
  JSON.stringify({
    entityMap: {},
    blocks: lines.map((line) => (typeof line === 'string' ? { type: 'paragraph', text: line } : line)),
  });
const picture = { type: 'atomic', text: '', data: { type: 'IMAGE', src: 'a' } };
const marked = (text: string, offset: number, length: number) => ({
  text,
  styles: [{ offset, length, style: 'bold' }],
});

test.each([
  ['lines that both add at the same place', '一\n二', '一\n我\n二', '一\n他\n二', '一\n他\n我\n二'],
  ['one line changed, the next one taken out', '一\n二\n三', '一我\n二\n三', '一\n三', '一我\n三'],
  ['a line taken out that the other one has changed', '一\n二\n三', '一\n三', '一\n二他\n三', '一\n二他\n三'],
  ['two lines above each other', '一\n二', '新\n一\n二我', '一他\n二', '新\n一他\n二我'],
  ['both ends of one line', '例：', '我例：', '例：他', '我例：他'],
  ['the same place in a line', '例：', '例：我', '例：他', '例：他我'],
  ['an empty line on which both begin', '一\n', '一\n我的', '一\n他的', '一\n他的\n我的'],
  ['the first words of an empty text', '', '我的', '他的', '他的\n我的'],
  ['one puts a picture into a plain text', '一', '一我', rich('一', picture), rich('一我', picture)],
  [
    'letters before a mark, and others on it',
    rich(marked('一二三四', 2, 2)),
    rich(marked('我一二三四', 3, 2)),
    rich(marked('一二三他四', 2, 3)),
    rich(marked('我一二三他四', 3, 3)),
  ],
])('of two who write, nobody loses a word: %s', (_, before, mine, theirs, expected) => {
  const onClash = jest.fn();
  expect(mergeTexts(before, mine, theirs, onClash)).toBe(expected);
  expect(onClash).not.toHaveBeenCalled();
  expect(hasSeen(before, mine, expected)).toBe(true);
});

test.each([
  ['who wrote what stands before', '例：我', '例：我说完', '例：我他', '例：'],
  ['who begins behind words that are still being written', '例：他', '例：他我', '例：他说完', '例：他'],
  ['whose new line follows a line of their own', '一\n我', '一\n我\n说完', '一\n我\n他', '一'],
])('sentences stay whole for somebody %s', (_, before, mine, theirs, others) => {
  const whole = mergeTexts(before, mine, theirs, undefined, others).replace(/\n/g, '');
  expect(whole).toMatch(/^(例：|一)(我说完他|他说完我)$/);
});

test('words that both have changed stay in both versions, and they are told', () => {
  const onClash = jest.fn();
  expect(mergeTexts('今天\n二', '明天\n二', '昨天\n二', onClash)).toBe('昨天\n明天\n二');
  expect(onClash).toHaveBeenCalled();
});

test("what was written over mine unseen doesn't hold it", () => {
  expect(hasSeen('例：', '例：我', '例：他')).toBe(false);
  expect(hasSeen('一', '一\n我', '一他')).toBe(false);
});

test('questions come together one by one', () => {
  const first: Question = { id: 'a', type: 1, title: '一', score: 5, answer_items: [{ value: '1' }, { value: '2' }] };
  const second: Question = { id: 'b', type: 6, title: '二' };
  const mine = { ...first, title: '一我', answer_items: [{ value: '1我' }, { value: '2' }] };
  const theirs = { ...first, score: 9, answer_items: [{ value: '1' }, { value: '2他' }, { value: '3' }] };
  const own: Question = { id: 'c', type: 6, title: '我' };
  const other: Question = { id: 'd', type: 6, title: '他' };
  expect(mergeQuestions([first, second], [mine, second, own], [theirs, other])).toEqual([
    { ...first, title: '一我', score: 9, answer_items: [{ value: '1我' }, { value: '2他' }, { value: '3' }] },
    other,
    own,
  ]);
});

test('whoever has written on in the same question has seen what was there', () => {
  const question = (title: string) => [{ id: 'q', title }] as Question[];
  expect(hasSeen(question('几？'), question('几？春'), question('几？春秋风'))).toBe(true);
  expect(hasSeen(question('几？'), question('几？春'), question('几？秋风'))).toBe(false);
});
