import { classNames, findMembers } from './members';

const members = [
  { user_id: '1', nickname: 'Ann Lee', student_number: '2026', class_name: '2班' },
  { user_id: '2', nickname: '陈小明', class_name: '1班' },
  { user_id: '3', nickname: '林小红', class_name: '2021' },
  { user_id: '4', class_name: '2班' },
];

test.each([
  ['小', ['2', '3']],
  ['202', ['1']],
  [' Lee', ['1']],
  ['lee', []],
  ['  ', ['1', '2', '3', '4']],
])('"%s" finds %j', (text, found) =>
  expect(findMembers(members, text, ['nickname', 'student_number']).map(({ user_id }) => user_id)).toEqual(found),
);

test('classes with a mere number come first', () => expect(classNames(members)).toEqual(['2021', '2班', '1班']));
