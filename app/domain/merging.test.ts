/*
 * Checks merges of texts and of question lists that two people have changed at once. The arguments
 * are the common state before, the own version and the other one's version. Additions of both are
 * kept, and where both add at the same place, the other one's usually come first. The last tests
 * cover the time a long text takes, the matching of questions by id, and what remains if a merge
 * fails.
 */
import { merge, mergeQuestions, mergeTexts } from './merging';
import type { Question } from './questions';

/**
 * Builds a rich text as JSON: a string becomes a paragraph, an object is used as a block as it is.
 * Results are compared as strings, so the order of keys matters too.
 */
const rich = (...lines: (string | object)[]) =>
  JSON.stringify({
    entityMap: {},
    blocks: lines.map((line) => (typeof line === 'string' ? { type: 'paragraph', text: line } : line)),
  });
const picture = { type: 'atomic', text: '', data: { type: 'IMAGE', src: 'a' } };
/**
 * The offset counts from the start of the text. In the case with 一二三四 the mark begins at 2 with
 * length 2; 我 in front moves it to 3, and 他 inside it makes it 3 long.
 */
const marked = (text: string, offset: number, length: number) => ({
  text,
  styles: [{ offset, length, style: 'bold' }],
});

// The columns are the name, the text before, mine, theirs and the result. 😀 and 😁 share their
// first UTF-16 unit, so a comparison by unit could tear them apart; a family is several characters
// joined into one.
test.each([
  ['lines that both add at the same place', '一\n二', '一\n我\n二', '一\n他\n二', '一\n他\n我\n二'],
  ['one line changed, the next one taken out', '一\n二\n三', '一我\n二\n三', '一\n三', '一我\n三'],
  ['a line taken out in which the other one writes', '一\n二\n三', '一\n三', '一\n二他\n三', '一\n他\n三'],
  ['two lines above each other', '一\n二', '新\n一\n二我', '一他\n二', '新\n一他\n二我'],
  ['a line broken at whose end the other one writes', '一二。\n三', '一\n二。\n三', '一二。他\n三', '一\n二。他\n三'],
  ['a line joined with the one before it', '一\n二', '一二', '一\n二他', '一二他'],
  ['a new line behind one that the other one goes on with', '一', '一\n我', '一他', '一他\n我'],
  ['both ends of one line', '例：', '我例：', '例：他', '我例：他'],
  ['the same place in a line', '例：', '例：我', '例：他', '例：他我'],
  ['a word that both replace', '今天\n二', '明天\n二', '昨天\n二', '昨明天\n二'],
  ['an empty line on which both begin', '一\n', '一\n我的', '一\n他的', '一\n他的\n我的'],
  ['the first words of an empty text', '', '我的', '他的', '他的\n我的'],
  ['letters of several characters', 'x😀y', 'x😁😀y', 'xy', 'x😁y'],
  ['families', '👨‍👩‍👧。', '👨‍👩‍👦。', '👨‍👩‍👧！', '👨‍👩‍👦！'],
  ['one puts a picture into a plain text', '一', '一我', rich('一', picture), rich('一我', picture)],
  [
    'one makes a heading of what the other one changes',
    '一',
    rich({ type: 'header-one', text: '一' }),
    '一他',
    rich({ type: 'header-one', text: '一他' }),
  ],
  [
    'letters before a mark, and others on it',
    rich(marked('一二三四', 2, 2)),
    rich(marked('我一二三四', 3, 2)),
    rich(marked('一二三他四', 2, 3)),
    rich(marked('我一二三他四', 3, 3)),
  ],
  ['a paragraph with a line break', rich('一\n二'), rich('一我\n二'), rich('一\n二他'), rich('一我\n二他')],
])('a merge keeps what both have written: %s', (_, before, mine, theirs, expected) => {
  expect(mergeTexts(before, mine, theirs)).toBe(expected);
});

test('links still lead where they did after another client has numbered them anew', () => {
  // Spreading the array makes its indexes the keys of `entityMap`; the link with key n covers the
  // letter at offset n.
  const linked = (text: string, ...urls: string[]) =>
    JSON.stringify({
      entityMap: { ...urls },
      blocks: [{ text, entityRanges: urls.map((_, key) => ({ key, offset: key, length: 1 })) }],
    });
  // Address a has key 0 before and in mine, but key 1 in theirs, so 一 must end up with key 1.
  expect(mergeTexts(linked('一', 'a'), linked('一。我', 'a'), linked('新一', 'b', 'a'))).toBe(
    linked('新一。我', 'b', 'a'),
  );
});

test('words that are still being typed stay together', () => {
  // The list holds earlier states: 我 was added between them, so 说完 continues it and goes before 他.
  // Without such a list, as in the next case, the other one's words come first.
  expect(mergeTexts('例：我', '例：我说完', '例：我他', ['例：', '例：我'])).toBe('例：我说完他');
  expect(mergeTexts('例：他', '例：他我', '例：他说完')).toBe('例：他说完我');
});

// `cpuUsage` counts microseconds, so the limit below is 6000 milliseconds.
test('merging a long rewritten paragraph takes seconds, not minutes', () => {
  // 997 is prime, so the texts made with 7 and 11 run through the same 997 characters in different
  // orders and agree in place only at every 997th letter.
  const words = (from: number) =>
    Array.from({ length: 50_000 }, (_, at) => String.fromCharCode(0x4e00 + ((at * from) % 997)));
  const [before, now] = [words(7).join(''), words(11).join('')];
  // CPU time, since other processes may slow the machine down.
  const begun = process.cpuUsage();
  expect(mergeTexts(before, now, `${before}他`)).toBe(`${now}他`);
  // A diff letter by letter would take minutes.
  expect(process.cpuUsage(begun).user / 1000).toBeLessThan(6000);
});

test('questions are merged one by one', () => {
  const first: Question = { id: 'a', type: 1, title: '一', score: 5, answer_items: [{ value: '1' }, { value: '2' }] };
  const second: Question = { id: 'b', type: 6, title: '二' };
  const mine = { ...first, title: '一我', answer_items: [{ value: '1我' }, { value: '2' }] };
  const theirs = { ...first, score: 9, answer_items: [{ value: '1' }, { value: '2他' }, { value: '3' }] };
  const own: Question = { id: 'c', type: 6, title: '我' };
  const other: Question = { id: 'd', type: 6, title: '他' };
  // The second question is gone because theirs lacks it and mine left it unchanged. Answers are
  // matched by position, so both changes and the added third one are kept.
  expect(mergeQuestions([first, second], [mine, second, own], [theirs, other])).toEqual([
    { ...first, title: '一我', score: 9, answer_items: [{ value: '1我' }, { value: '2他' }, { value: '3' }] },
    other,
    own,
  ]);
});

test('a question that one moves while the other one writes in it is there once, with all changes', () => {
  const question = (id: string): Question => ({ id, type: 6, title: id });
  const [moved, others] = [question('a'), [question('b'), question('c')]];
  const [mine, theirs] = [
    { ...moved, title: 'a我' },
    { ...moved, score: 9 },
  ];
  const merged = mergeQuestions([moved, ...others], [mine, ...others], [...others, theirs]);
  // The question takes its place from theirs, which moved it, the title from mine and the score
  // from theirs.
  expect(merged).toEqual([...others, { ...mine, score: 9 }]);
});

test('equal new questions stay separate, but the same one is not duplicated', () => {
  const [mine, theirs] = ['a', 'b'].map((id): Question => ({ id, type: 6, title: '' })) as [Question, Question];
  expect(mergeQuestions([], [mine], [theirs])).toEqual([theirs, mine]);
  expect(mergeQuestions([], [{ ...mine, title: '我' }], [mine])).toHaveLength(1);
  // Theirs no longer has the question, but it stays because mine has changed it.
  expect(mergeQuestions([mine], [{ ...mine, title: '我' }], [theirs])).toEqual([theirs, { ...mine, title: '我' }]);
});

test('where a merge fails, the own changes stay', () => {
  jest.spyOn(console, 'error').mockImplementation();
  // The null entry makes the merge fail. Each call builds a new array, so the unchanged own
  // version in the last case can be recognised only by value.
  const broken = (title: string) => [{ type: 6, title }, null] as Question[];
  expect(merge(broken(''), broken('我'), broken('他'))).toEqual(broken('我'));
  expect(merge(broken(''), broken(''), broken('他'))).toEqual(broken('他'));
});
