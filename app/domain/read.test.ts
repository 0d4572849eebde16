/*
 * Checks how the readers turn loosely typed server values into typed ones. A reader returns
 * undefined for what it can't read, and the combined readers build on that: lists drop such
 * entries, and records drop such optional fields but fail as a whole without a required one.
 */
import {
  anything,
  flag,
  itemOrFirst,
  list,
  listIn,
  listOrEmpty,
  number,
  oneOf,
  record,
  text,
  time,
  withDefault,
  writtenText,
} from './read';

/**
 * The id is required, while age and friends may be missing.
 */
const Person = record({ id: text }, { age: number, friends: list(record({ id: text }, {})) });

// A list with nothing but broken entries is unreadable, whereas an empty one stays empty. An empty
// text is no number, although Number('') would give 0. In a record, null survives in a field the
// reader doesn't know, but a known field with an unreadable value is left out. The milliseconds
// are built from local date parts, as the expected text is in local time.
test.each([
  ['a text', text, 'a', 'a'],
  ['an id that is a number', text, 17, '17'],
  ['a text that is a record', text, {}, undefined],
  ['milliseconds', time, new Date(2026, 0, 2, 3, 4, 5).valueOf(), '2026-01-02 03:04:05'],
  ['an invalid time', time, Number.NaN, undefined],
  ['a number as text', number, '4', 4],
  ['no number', number, '', undefined],
  ['no number', number, 'abc', undefined],
  ['yes', flag, '1', true],
  ['no', flag, 0, false],
  ['neither', flag, 2, undefined],
  ['a known constant', oneOf('a', 'b'), 'b', 'b'],
  ['an unknown constant', oneOf('a', 'b'), 'c', undefined],
  ['a missing text', withDefault(text, ''), null, ''],
  ['null', anything, null, undefined],
  ['null for an empty text', writtenText, null, ''],
  ['a missing text', writtenText, undefined, undefined],
  ['lines written on Windows', writtenText, '一\r\n二', '一\n二'],

  ['a list with a broken entry', list(text), ['a', null, 'b'], ['a', 'b']],
  ['an empty list', list(text), [], []],
  ['a list of nothing but broken entries', list(text), [null, {}], undefined],
  ['null in place of a list', list(text), null, undefined],
  ['null for an empty list', listOrEmpty(text), null, []],
  ['a text in place of a list', listOrEmpty(text), 'a', undefined],
  ['a wrapped list', listIn('all', text), { all: ['a'], total: 1 }, ['a']],
  ['a wrapper without its list', listIn('all', text), {}, []],
  ['a wrapper with something else in it', listIn('all', text), { all: 'a' }, undefined],
  ['a record wrapped in a list', itemOrFirst(text), ['a'], 'a'],

  ['a record', Person, { id: 1, age: '30', extra: null }, { id: '1', age: 30, extra: null }],
  ['fields of the wrong type', Person, { id: 'a', age: {}, friends: null }, { id: 'a' }],
  [
    'broken entries in a nested list',
    Person,
    { id: 'a', friends: [{ id: 2 }, {}] },
    { id: 'a', friends: [{ id: '2' }] },
  ],
  ['a record without its id', Person, { age: 30 }, undefined],
  ['a list in place of a record', Person, [{ id: 'a' }], undefined],
  ['null in place of a record', Person, null, undefined],
])('reads %s', (_, reader: (value: unknown) => unknown, sent: unknown, read) => {
  // An undefined field would overwrite a known value when records are merged.
  expect(reader(sent)).toStrictEqual(read);
});
