/*
 * Checks which students findStudyTimes returns and in what order, with the rows joined by user id.
 */
import { findStudyTimes, LONGEST_FIRST } from './studyTimes';

/**
 * Ann and Cid tie on duration and class, so their order there shows that ties keep the input
 * order; Bob lacks a number.
 */
const students = [
  { user_id: 'ann', nickname: 'Ann', student_number: '10', class_name: 'One', duration: 5 },
  { user_id: 'bob', nickname: 'Bob', class_name: 'Two', duration: 50 },
  { user_id: 'cid', nickname: 'Cid', student_number: '09', class_name: 'One', duration: 5 },
];

test.each([
  ['the longest first', '', LONGEST_FIRST, 'bob ann cid'],
  ['by number, those without one last', '', 2, 'cid ann bob'],
  ['by number upwards, those without one first', '', 3, 'bob ann cid'],
  ['a class', 'One', LONGEST_FIRST, 'ann cid'],
  ['a number', '09', LONGEST_FIRST, 'cid'],
  ['everybody for blanks', ' ', 0, 'ann cid bob'],
])('lists %s', (_, text, sorting, found) => {
  const rows = findStudyTimes(students, text, sorting);
  expect(rows.map(({ user_id }) => user_id).join(' ')).toBe(found);
});
