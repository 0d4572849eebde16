/*
 * Checks what a viewer may do with a member, depending on both roles and on whether the member is
 * the viewer. The first table covers opening a profile for all pairs of the eight roles, the
 * second one the rights and the roles that can be given.
 */
import { mayOpenMember, memberRights } from './memberRights';

const ME = 'me';
const viewer = (role: number) => ({ id: ME, role });
const other = (role: number) => ({ user_id: 'other', role });

test.each([
  ['students', 1, ''],
  ['assistants', 2, '1'],
  ['the creator', 3, '1,2,3,4,5,6,7,8'],
  ['teachers', 4, '1,2'],
  ['supervisors', 5, ''],
  ['administrators', 6, ''],
  ['visitors', 7, ''],
  ['reviewers', 8, ''],
])('the roles whose profiles %s can open', (_, role, opened) => {
  const roles = [1, 2, 3, 4, 5, 6, 7, 8].filter((each) => mayOpenMember(viewer(role), other(each)));
  expect(roles.join()).toBe(opened);
  // One's own profile opens without an entry in `MAY_OPEN`, as for students and administrators;
  // the roles 5, 7 and 8 can't open even that.
  expect(mayOpenMember(viewer(role), { user_id: ME, role })).toBe(![5, 7, 8].includes(role));
});

const OWN = { user_id: ME };
// The last two columns are the rights that hold, in the order in which `memberRights` returns
// them, and the roles to give. A teacher keeps `seesContacts` over a new creator because it
// depends on the viewer's role alone.
test.each([
  ['the creator over themselves', 3, { ...OWN, role: 3 }, 'mayRename seesContacts', ''],
  ['the creator over a student', 3, other(1), 'mayRename hasClass seesContacts mayMute mayRemove', '1,2,4'],
  ['the creator over an assistant', 3, other(2), 'mayRename seesContacts mayMute mayRemove', '1,2,4'],
  ['the creator over a teacher', 3, other(4), 'mayRename seesContacts mayMute mayRemove mayTransfer', '1,2,4'],
  ['a teacher over themselves', 4, { ...OWN, role: 4 }, 'mayRename seesContacts', '1,2,4'],
  ['a teacher over an assistant', 4, other(2), 'mayRename seesContacts mayMute mayRemove', '1,2'],
  ['a teacher over a student', 4, other(1), 'mayRename hasClass seesContacts mayMute mayRemove', '1,2'],
  ['a teacher over a member who has become the creator', 4, other(3), 'seesContacts', ''],
  ['an assistant over themselves', 2, { ...OWN, role: 2 }, 'mayRename seesContacts', '1,2'],
  ['an assistant over a student', 2, other(1), 'mayRename hasClass mayMute mayRemove', '1'],
  ['a student over themselves', 1, { ...OWN, role: 1 }, 'seesContacts', ''],
  ['an administrator over themselves', 6, { ...OWN, role: 6 }, 'mayRename seesContacts', '1,2,4'],
])('the rights of %s', (_, role, member, allowed, given) => {
  // `roles` is taken out first: an array is truthy even when empty, so it would count as a held
  // right.
  const { roles, ...rights } = memberRights(viewer(role), member);
  const held = Object.entries(rights).flatMap(([name, holds]) => (holds ? [name] : []));
  expect([held.join(' '), roles.join()]).toEqual([allowed, given]);
});
