/*
 * Checks the texts, rights and states of applications on messages from one builder, which varies
 * only the role, the content and the status. Without a status the message has no `msgStatus`, like
 * one that nobody has answered.
 */
import { describeApplication, isClassDeleted, isPending, mayAnswer } from './applications';
import type { Application } from './records';

const application = (role: number, content = {}, status?: number): Application => ({
  id: 'a',
  msgStatus: status === undefined ? undefined : [{ status }],
  body: { msgId: 'm', msgBody: { operator: { id: '1', nickname: '小明', role }, content } },
});

test.each([
  [1, { class_name: '一班' }, '【小明】申请加入班级(一班)'],
  [1, {}, '【小明】申请加入班级(已删除)'],
  [2, {}, '【小明】申请成为本课程助教'],
  [4, {}, '【小明】申请成为本课程教师'],
  [5, {}, ''],
])('text of an application for role %s', (role, content, text) => {
  expect(describeApplication(application(role, content))).toBe(text);
});

// The creator's role is 3 and a teacher's is 4, yet both admit the same roles, so rank can't be
// read off the numbers.
test.each([
  ['a student', 1, []],
  ['an assistant', 2, [1, 2]],
  ['a teacher', 4, [1, 2, 4]],
  ['the creator', 3, [1, 2, 4]],
])('the roles that %s can admit', (_, viewer, answered) => {
  expect([1, 2, 4].filter((role) => mayAnswer(viewer, application(role)))).toEqual(answered);
});

test('applications are open until somebody has agreed or refused', () => {
  expect([undefined, 0, 1, 2, 3].filter((status) => isPending(application(1, {}, status)))).toEqual([undefined, 0, 1]);
});

// The teacher's application stays false even with an empty class list, because only students apply
// for a class.
test('a class counts as deleted only for students, and only once the classes have loaded', () => {
  const student = application(1, { class_id: 'gone' });
  expect([isClassDeleted(student), isClassDeleted(student, []), isClassDeleted(application(4), [])]).toEqual([
    false,
    true,
    false,
  ]);
});
