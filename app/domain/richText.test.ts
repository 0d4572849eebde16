/*
 * Checks how stored texts are read, whether typed plainly or saved as editor JSON: their plain
 * text, whether they hold anything visible, and their media. Broken or oddly shaped JSON must give
 * a result too.
 */
import { hasValuableContent, translateRichImages, translateRichText } from './richText';

const rich = (...texts: (string | undefined)[]) => JSON.stringify({ blocks: texts.map((text) => ({ text })) });

// '2026' is valid JSON, yet it has to come back as typed.
test.each([
  [rich('甲', undefined, '乙'), '甲\n\n乙\n'],
  [rich(' ', ''), ''],
  [' 微积分 ', ' 微积分 '],
  ['2026', '2026'],
  ['{"甲', '{"甲'],
  ['{}', ''],
  ['{"blocks":5}', ''],
  ['{"blocks":[null,{"text":"甲"}]}', '甲\n'],
  [null, ''],
])('reads %s', (text, plain) => {
  expect(translateRichText(text)).toBe(plain);
});

// The entity map counts just when there are no blocks; beside an empty block it changes nothing.
test.each([
  [' \n　', false],
  ['微', true],
  [rich(' ', undefined), false],
  [rich(' ', '乙'), true],
  ['{"blocks":[{"type":"atomic","text":""}]}', true],
  ['{"blocks":[{"text":""}],"entityMap":{"0":{}}}', false],
  ['{"blocks":[],"entityMap":{"0":{}}}', true],
  ['{}', false],
  [undefined, false],
])('whether %s has visible content: %s', (text, holds) => {
  expect(hasValuableContent(text)).toBe(holds);
});

/**
 * The first three entries must be skipped: wrong block type, null, and a formula.
 */
const media = [
  { type: 'paragraph', data: { type: 'IMAGE', src: 'no' } },
  null,
  { type: 'atomic', data: { type: 'FORMULA' } },
  { type: 'atomic', data: { type: 'VIDEO' } },
  { type: 'atomic', data: { type: 'IMAGE', src: 'a.png' } },
];
test.each([
  [JSON.stringify({ blocks: media }), [{ type: 'VIDEO' }, { type: 'IMAGE', src: 'a.png' }]],
  ['{"blocks":{}}', []],
  ['[1]', []],
  ['微积分', []],
  [undefined, []],
])('finds the media of %s', (text, found) => {
  expect(translateRichImages(text)).toEqual(found);
});
