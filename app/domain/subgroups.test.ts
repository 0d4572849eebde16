/*
 * Checks how sub-groups are named, numbered and limited.
 */
import type { Subgroup, SubgroupSchema } from './records';
import { getSubgroupRealName, newGroupProblem, nextSubgroup } from './subgroups';

// Only a leading number that doesn't start with a zero is cut off, and only once.
test.each([
  ['3_甲_乙', '甲_乙'],
  ['03_甲', '03_甲'],
  ['甲_1', '甲_1'],
])('the sub-group %s is called %s', (stored, name) => expect(getSubgroupRealName(stored)).toBe(name));

// With 1, 3 and 4 the count suggests 4, which is taken, so 5 follows; the gap at 2 stays.
test.each([
  [[], '第01组'],
  [[1, 2, 3, 4, 5, 6, 7, 8], '第09组'],
  [[1, 2, 3, 4, 5, 6, 7, 8, 9], '第10组'],
  [[1, 3, 4], '第05组'],
])('after the groups %j comes %s', (numbers, group_name) => {
  const groups = numbers.map((group_number) => ({ group_number }) as Subgroup);
  const next = nextSubgroup({ id: 'assigned', group_id: 'math' } as SubgroupSchema, groups, '1001');
  expect(next).toMatchObject({ group_name, group_number: Number(group_name.slice(1, 3)) });
});

// At 100 groups with 3 students both limits are hit, and the fixed one is reported.
test.each([
  [2, 3, undefined],
  [3, 3, '创建小组失败，同一分组方案下小组数量不能超过课程成员数（3个）'],
  [99, 100, undefined],
  [100, 3, '创建小组失败，同一分组方案下小组数量不能超过100个'],
])('adding a group to %d others with %d students: %s', (count, students, reason) =>
  expect(newGroupProblem(count, students)).toBe(reason),
);
