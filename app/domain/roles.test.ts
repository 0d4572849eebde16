/*
 * Checks the rules between roles: who may act on another member's things, what an unknown role may
 * do, and how member lists are sorted.
 */
import type { Member } from './records';
import { getMemberRole, judgeMemberRoleWeight, judgeRoleHasCourseOperationWeight, sortMemberByRule } from './roles';

const member = (user_id: string, role: number, more: Partial<Member> = {}): Member => ({
  user_id,
  role,
  nickname: user_id,
  ...more,
});
const course = [member('creator', 3), member('teacher', 4), member('assistant', 2), member('student', 1)];

// An owner who is missing from the list can be acted on by teaching staff, but an operator who is
// missing is always refused.
test.each([
  ['teacher', 'assistant', true],
  ['assistant', 'teacher', false],
  ['creator', 'teacher', true],
  ['teacher', 'creator', false],
  ['assistant', 'somebody who has left', true],
  ['student', 'somebody who has left', false],
  ['somebody else', 'student', false],
])('%s may act on what belongs to %s: %s', (operator, target, allowed) => {
  expect(judgeMemberRoleWeight(operator, target, course, 3)).toBe(allowed);
});

test('while the members are loading, the role alone decides', () => {
  expect([1, 2, 5].map((role) => judgeMemberRoleWeight('a', 'b', [], role))).toEqual([false, true, false]);
});

test('an unknown role has no name, and may change the course', () => {
  expect(getMemberRole(9)).toBe('');
  // Only students and the roles that may just look are refused, so undefined and 9 pass.
  expect([undefined, 9, 6, 1, 7].map(judgeRoleHasCourseOperationWeight)).toEqual([true, true, true, false, false]);
});

test('members are sorted by role, then online first, then by name', () => {
  const rows = [
    member('c', 1, { nickname: '安' }),
    member('b', 1, { nickname: '赵', online: 1 }),
    member('a', 1, { nickname: '陈', online_status: 'Online' }),
    member('teacher', 4),
    member('visitor', 7),
    member('creator', 3),
  ];
  // 'a' and 'b' are both online, one by `online_status` and one by `online`, so their names
  // decide: 陈 comes before 赵. 'c' is offline and goes last.
  expect(sortMemberByRule(rows).map(({ user_id }) => user_id)).toEqual([
    'visitor',
    'creator',
    'teacher',
    'a',
    'b',
    'c',
  ]);
  // The earlier record replaces the current one when presence is judged, so 'c' now ties with the
  // others and leads by its name, 安.
  const before = new Map([['c', member('c', 1, { online: 1 })]]);
  expect(sortMemberByRule(rows, before).map(({ user_id }) => user_id)).toEqual([
    'visitor',
    'creator',
    'teacher',
    'c',
    'a',
    'b',
  ]);
});
