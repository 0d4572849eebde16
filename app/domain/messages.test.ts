/*
 * Checks how a page of messages is merged into the loaded list and which cursor asks for the next
 * page; each message is reduced to a one-letter `vernierId`, so a string such as `fedcba` stands
 * for a whole list.
 */
import { mergePage, nextCursor } from './messages';
import type { MessageItem } from './records';

const list = (places: string) => [...places].map((vernierId) => ({ vernierId }) as MessageItem);
const shown = (messages: MessageItem[]) => messages.map(({ vernierId }) => vernierId).join('');

test.each([
  ['a new message comes in above, and further pages stay', 'fedcba', 'gfe', {}, 'gfedcba'],
  ['messages that were deleted at the head disappear', 'fedcba', 'fdc', {}, 'fdcba'],
  ['a page that is not full is the whole list', 'fedcba', 'gf', {}, 'gf'],
  ['more new messages than a page can hold reset the list', 'cba', 'ihg', {}, 'ihg'],
  ['the next page follows', 'fed', 'cba', { after: 'd' }, 'fedcba'],
  ['a page that arrives twice is not duplicated', 'fedcba', 'cba', { after: 'd' }, 'fedcba'],
  ['a page of a list that was reset since is dropped', 'zyx', 'cba', { after: 'd' }, 'zyx'],
])('%s', (_, held, page, { after }: { after?: string }, expected) => {
  // Three entries make a full page here: `fdc` reaches down to index 3 of `fedcba`, so only `ba`
  // stays below it.
  expect(shown(mergePage(list(held), list(page), { after, isFull: page.length === 3 }))).toBe(expected);
});

test('the cursor of to-dos is the smallest one, wherever it is in the list', () => {
  const held = list('fadc');
  expect([nextCursor(held, true), nextCursor(held, false), nextCursor([], true)]).toEqual(['a', 'c', undefined]);
  // Sorting `held` itself for the cursor would reorder the loaded list.
  expect(shown(held)).toBe('fadc');
});
