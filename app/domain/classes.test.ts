/*
 * Checks the limits on class names and on the size of a live class.
 */
import { classNameProblem, openingProblem } from './classes';

const classOf = (member_count?: number) => ({ class_id: '1', class_name: '一班', member_count });

// Names are compared exactly, so a trailing space makes a different name.
test.each([
  ['二班', undefined],
  ['一班 ', undefined],
  ['一班', '课程内班级名称有重复，请重新编辑班级名称'],
  ['一/二班', '班级名称不能包含\\ / : * ? " < > | 等特殊字符'],
  ['班'.repeat(256), '班级名称不能超过255个字符'],
])('a new class next to 一班 with the name %s: %s', (name, problem) =>
  expect(classNameProblem(name, [classOf()])).toBe(problem),
);

// 499 + 1 + 0 is exactly the limit of 500 and passes, as a missing count adds nothing; 501
// doesn't.
test.each([
  [[], '请选择教学班开启课堂'],
  [[classOf(499), classOf(1), classOf()], undefined],
  [[classOf(500), classOf(1)], '课堂上限人数500，已选班级总人数超过上限'],
])('a live class for %j: %s', (classes, problem) => expect(openingProblem(classes)).toBe(problem));
