import { getSubgroupRealName } from './subgroups';

test.each([
  ['3_甲_乙', '甲_乙'],
  ['03_甲', '03_甲'],
  ['甲_1', '甲_1'],
])('the sub-group %s is called %s', (stored, name) => expect(getSubgroupRealName(stored)).toBe(name));
