/*
 * Lists what each role finds in a course's menus and settings. The entries are joined with commas,
 * so their order, which follows the keys of the rights tables, is checked too.
 */
import { courseToolsOf, managementOf, settingRights } from './rights';

const staff = { management: 'setting,member,review,idea,evaluation', tools: 'appraise,reflect' };
const watching = { management: 'setting,member,review,idea', tools: 'appraise' };

test.each([
  ['students', 1, { management: 'setting,member,review', tools: 'wrong_book,appraise,evaluation' }],
  ['assistants', 2, staff],
  ['creators', 3, staff],
  ['teachers', 4, staff],
  ['supervisors', 5, watching],
  ['administrators', 6, staff],
  ['visitors', 7, { management: 'setting', tools: 'appraise' }],
  ['reviewers', 8, watching],
])('what %s find in the menus of a course', (_, role, entries) => {
  expect({ management: managementOf(role).join(), tools: courseToolsOf(role).join() }).toEqual(entries);
});

// The two numbers are the role and the role in the course. For 5 and 4, `mayChange` follows the 4
// and `isStaff` the 5, which is why they differ.
test.each([
  ['a teacher', 4, 4, { mayChange: true, isStaff: true, seesAccess: true }],
  ['a teacher who supervises', 5, 4, { mayChange: true, isStaff: false, seesAccess: true }],
  ['an administrator', 6, 6, { mayChange: true, isStaff: false, seesAccess: true }],
  ['a visitor', 7, 7, { mayChange: false, isStaff: false, seesAccess: true }],
  ['a student', 1, 1, { mayChange: false, isStaff: false, seesAccess: false }],
])('the settings of a course, for %s', (_, role, roleInCourse, rights) => {
  expect(settingRights(role, roleInCourse)).toEqual(rights);
});
