/*
 * Checks the search, sorting and masking of members' data.
 */
import { classNames, findMembers, masked } from './members';

const members = [
  { user_id: '1', nickname: 'Ann Lee', student_number: '2026', class_name: '2班' },
  { user_id: '2', nickname: '陈小明', class_name: '1班' },
  { user_id: '3', nickname: '林小红', class_name: '2021' },
  { user_id: '4', class_name: '2班' },
];

// 202 doesn't find class 2021, since only the two given fields are searched. A blank text matches
// everybody, but otherwise the spaces count, as in " Lee".
test.each([
  ['小', ['2', '3']],
  ['202', ['1']],
  [' Lee', ['1']],
  ['lee', []],
  ['  ', ['1', '2', '3', '4']],
])('"%s" finds %j', (text, found) =>
  expect(findMembers(members, text, ['nickname', 'student_number']).map(({ user_id }) => user_id)).toEqual(found),
);

test('numeric class names come first', () => expect(classNames(members)).toEqual(['2021', '2班', '1班']));

// Eleven digits keep two in front and three behind, with six stars between.
test.each([
  ['13800000011', '13******011'],
  ['123456', '12*456'],
  [' 12345 ', '12345'],
  [' ', '暂无数据'],
])('%p is masked as %p', (value, shown) => {
  expect(masked(value)).toBe(shown);
});
