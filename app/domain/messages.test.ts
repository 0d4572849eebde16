import { endOf, withPage } from './messages';
import type { MessageItem } from './records';

const list = (places: string) => [...places].map((vernierId) => ({ vernierId }) as MessageItem);
const shown = (messages: MessageItem[]) => messages.map(({ vernierId }) => vernierId).join('');

test.each([
  ['a new message comes in above, and further pages stay', 'fedcba', 'gfe', {}, 'gfedcba'],
  ['what is gone from the head leaves', 'fedcba', 'fdc', {}, 'fdcba'],
  ['a page that is not full is the whole list', 'fedcba', 'gf', {}, 'gf'],
  ['more new messages than a page holds start the list over', 'cba', 'ihg', {}, 'ihg'],
  ['the next page follows', 'fed', 'cba', { after: 'd' }, 'fedcba'],
  ['a page that came twice stands once', 'fedcba', 'cba', { after: 'd' }, 'fedcba'],
  ['a page of a list that has started over since is dropped', 'zyx', 'cba', { after: 'd' }, 'zyx'],
])('%s', (_, held, page, { after }: { after?: string }, expected) => {
  expect(shown(withPage(list(held), list(page), { after, isFull: page.length === 3 }))).toBe(expected);
});

test('the next page of to-dos starts behind the smallest place, wherever that stands', () => {
  const held = list('fadc');
  expect([endOf(held, true), endOf(held, false), endOf([], true)]).toEqual(['a', 'c', undefined]);
  expect(shown(held)).toBe('fadc');
});
