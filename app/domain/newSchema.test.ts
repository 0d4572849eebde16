/*
 * Checks the group size, the problem reported and the request fields of a new schema, all built
 * from one valid random schema in which each case overrides a few fields.
 */
import { groupSize, groupsProblem, type NewSchema, schemaFields } from './newSchema';
import type { Course } from './records';
import { ASSIGNED, FREE, RANDOM } from './subgroups';

/**
 * Ten students in all; the third class is empty, so its id is missing from `class_ids` below.
 */
const classes = [3, 7, 0].map((member_count, index) => ({ class_id: `${index + 1}`, class_name: '', member_count }));
const schema = (fields: Partial<NewSchema>): NewSchema => ({
  title: '实验',
  type: RANDOM,
  number: '4',
  classes,
  crossClass: true,
  ...fields,
});

// 10 / 4 = 2.5 rounds up to 3, while 10 / 21 rounds down to 0, as does any number that can't be
// parsed.
test.each([
  ['4', 3],
  ['3', 3],
  ['21', 0],
  ['2.5', 0],
  ['-3', 0],
  ['', 0],
])('10 students in "%s" groups are %d in each', (number, size) => expect(groupSize({ number, classes })).toBe(size));

const EMPTY = '小组数量不能为空';
// 101 groups exceed the 30 students as well, so that case also fixes which limit is reported
// first.
test.each([
  [{ number: '' }, EMPTY],
  [{ number: '0' }, EMPTY],
  [{ number: '-3' }, EMPTY],
  [{ number: '2.5', type: ASSIGNED }, EMPTY],
  [{ number: '', type: FREE }, undefined],
  [{ number: '30', type: ASSIGNED }, undefined],
  [{ number: '31', type: ASSIGNED }, '分组方案下小组数量不能超过课程成员数（30个）'],
  [{ number: '101' }, '在同一小组方案下小组数量不能超过100个'],
  [{ classes: [] }, '每组人数不能小于1'],
])('the groups of %j for 30 students: %s', (fields, problem) =>
  expect(groupsProblem(schema(fields), 30)).toBe(problem),
);

const common = { title: '实验', group_id: 'math', creator_id: '1001' };
test.each([
  [{ type: FREE }, {}],
  [{ type: ASSIGNED }, { group_counts: '4' }],
  [{ type: RANDOM }, { group_counts: '4', class_ids: ['1', '2'], random_range: 1 }],
  [
    { type: RANDOM, crossClass: false },
    { group_counts: '4', class_ids: ['1', '2'], random_range: 2 },
  ],
])('a schema with %j sends only the fields of its type', (fields, own) =>
  expect(schemaFields(schema(fields), { id: 'math', creator: '1001' } as Course)).toEqual({
    ...common,
    type: fields.type,
    ...own,
  }),
);
