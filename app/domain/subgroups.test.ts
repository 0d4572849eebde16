import type { SubgroupSchema } from './records';
import { getSubgroupRealName, nextSubgroup, reasonAgainstGroup } from './subgroups';

test.each([
  ['3_甲_乙', '甲_乙'],
  ['03_甲', '03_甲'],
  ['甲_1', '甲_1'],
])('the sub-group %s is called %s', (stored, name) => expect(getSubgroupRealName(stored)).toBe(name));

test.each([
  [0, '第01组'],
  [8, '第09组'],
  [9, '第10组'],
])('after %d groups comes %s', (count, group_name) =>
  expect(nextSubgroup({ id: 'assigned', group_id: 'math' } as SubgroupSchema, count, '1001')).toMatchObject({
    group_name,
    group_number: count + 1,
  }),
);

test.each([
  [2, 3, undefined],
  [3, 3, '创建小组失败，同一分组方案下小组数量不能超过课程成员数（3个）'],
  [99, 100, undefined],
  [100, 3, '创建小组失败，同一分组方案下小组数量不能超过100个'],
])('of %d groups for %d students there can be one more: %s', (count, students, reason) =>
  expect(reasonAgainstGroup(count, students)).toBe(reason),
);
