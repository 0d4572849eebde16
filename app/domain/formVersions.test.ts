/*
 * Checks how a user's form is joined with what others have saved meanwhile, which fields count as
 * changed by both, and how those are worded for the user. Rows give only the fields that differ
 * from `opened`; the rest is filled in from it.
 */
import { type About, differences, joinVersions } from './formVersions';

const opened = { name: '测验', end: '一', room: '东8', who: ['1', '2'] };
type Form = typeof opened;

// Lists never end up in `both`, since additions and removals are combined: from 1 and 2, adding 3
// here and taking out 1 there gives 2 and 3.
test.each<[string, mine: Partial<Form>, now: Partial<Form>, form: Partial<Form>, both?: (keyof Form)[]]>([
  ['nobody', {}, {}, {}],
  ['one of two the name, the other the end', { end: '二' }, { name: '考试' }, { name: '考试', end: '二' }],
  ['only the other', {}, { end: '三', who: ['2'] }, { end: '三', who: ['2'] }],
  ['both the same to the same', { end: '二' }, { end: '二' }, { end: '二' }],
  ['both the same to something else', { end: '二', room: '西1' }, { end: '三' }, { end: '二', room: '西1' }, ['end']],
  ['one adds somebody, the other takes somebody out', { who: ['1', '2', '3'] }, { who: ['2'] }, { who: ['2', '3'] }],
  ['both add and take out the same', { who: ['2', '3'] }, { who: ['3', '2'] }, { who: ['3', '2'] }],
  ['everybody goes', { who: ['2'] }, { who: ['1'] }, { who: [] }],
])('changed: %s', (_, mine, now, form, both = []) => {
  const joined = joinVersions({ opened, mine: { ...opened, ...mine }, now: { ...opened, ...now } });
  expect(joined).toEqual({ form: { ...opened, ...form }, both });
});

// A value the school has from an earlier attempt becomes the base, so going from `二` back to `一`
// is a change of the user's and no conflict. If the school has `三` instead, the attempt's `二` is
// the base, both sides differ from it, and `end` is reported.
test.each<
  [string, tried: Partial<Form>[], mine: Partial<Form>, now: Partial<Form>, form: Partial<Form>, both?: 'end'[]]
>([
  ['arrived, and is corrected', [{ end: '二' }], { end: '三' }, { end: '二' }, { end: '三' }],
  ['arrived, and is taken back', [{ end: '二' }], {}, { end: '二' }, {}],
  ['gave way to something else', [{ end: '二' }], {}, { end: '三' }, {}, ['end']],
  [
    'arrived, and a colleague adds somebody',
    [{ who: ['1'] }],
    { who: ['1', '2'] },
    { who: ['1', '3'] },
    { who: ['1', '3', '2'] },
  ],
  [
    'arrived before it was corrected twice',
    [{ who: ['1', '2', '3'] }, { who: ['1'] }],
    {},
    { who: ['1', '2', '3'] },
    {},
  ],
  ['was about another field', [{ end: '二' }], { end: '二' }, { name: '考试' }, { name: '考试', end: '二' }],
])('tried before: what %s', (_, tried, mine, now, form, both = []) => {
  const joined = joinVersions({ opened, mine: { ...opened, ...mine }, now: { ...opened, ...now }, tried });
  expect(joined).toEqual({ form: { ...opened, ...form }, both });
});

test('who has to decide reads both values, and of long ones the place where they part', () => {
  const about: About<Form> = (field, form) => (field === 'name' ? undefined : [field, String(form[field])]);
  // Each room text has 83 characters and they part at index 81. Ten before that would be 71, but
  // the excerpt starts at 23 so that it fills all 60: 57 repeated characters and the last three.
  const same = '请'.repeat(80);
  const now = { ...opened, name: '考试', end: '', room: `${same}带书。` };
  const form = { ...opened, name: '小考', end: '二', room: `${same}带笔。` };
  expect(differences({ form, both: ['name', 'end', 'room'] }, now, about)).toEqual([
    'end\n对方：无\n我的：二',
    `room\n对方：…${'请'.repeat(57)}带书。\n我的：…${'请'.repeat(57)}带笔。`,
  ]);
});
