/*
 * Checks what has to happen when a live class ends, whether a teacher closes it or its opener
 * stops teaching the course. The first test looks at the records and events directly, the others
 * ask for the open class before and after a change of membership.
 */
import { EVENT } from '../eventCodes';
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { classroomService } from './classroom';
import { courseChangeService } from './courseChanges';
import { memberService } from './members';

// Calls the answer of the row itself, with a caller made by hand.
test('ending a class ends its activities, and sends their events', () => {
  const school = openSchool();
  const me = school.accounts.find(({ authorId }) => authorId === '1001');
  const { registers, rushes, raiseHands } = school;
  // Sets the rushes to running, since activities that have already ended send no event.
  for (const rush of rushes) rush.status = 1;
  // The school starts with events of its own; the later slice skips them.
  const before = school.events.length;
  const fields = { group_id: 'math', course_id: 'class-1' };
  classroomService.rows['POST course/closeCourse']?.answer({ school, me, fields } as never);
  expect([...registers, ...rushes, ...raiseHands].map(({ status }) => status)).toEqual([2, 2, 2]);
  // The order counts. No event for rush tasks appears among them, and the end of the class comes
  // last.
  expect(school.events.slice(before).map(({ body }) => body.msgCode)).toEqual([
    EVENT.checkInClosed,
    EVENT.rushClosed,
    EVENT.handsClosed,
    EVENT.pickClosed,
    EVENT.classEnded,
  ]);
});

const [TEACHER, ASSISTANT] = ['1001', '1002'] as const;
const ask = requestsTo([classroomService, courseChangeService, memberService]);
const person = { group_id: 'math', member_id: ASSISTANT };
// Three ways to stop teaching: being removed, leaving, and being made a student, which needs a
// class as well.
test.each([
  ['is removed', TEACHER, 'POST group/delMember', person],
  ['leaves', ASSISTANT, 'POST group/quitGroup', person],
  ['becomes a student', TEACHER, 'POST group/updateRole', { ...person, role: '1', class_id: 'math-1' }],
])('a class ends when whoever opened it %s', (_, who, path, fields) => {
  const school = openSchool();
  const running = () => ask(school, TEACHER, 'GET course/getOpenCourse', { group_id: 'math' });
  // The class must belong to the assistant, as it ends just when its creator goes.
  for (const liveClass of school.liveClasses) liveClass.creator = ASSISTANT;
  expect(running()).toBeDefined();
  ask(school, who, path, fields);
  expect(running()).toBeUndefined();
});
