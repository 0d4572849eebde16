import { EVENT } from '../eventCodes';
import { openSchool } from '../openSchool';
import { classroomService } from './classroom';

test('ending a class ends its activities, and sends their events', () => {
  const school = openSchool();
  const me = school.accounts.find(({ authorId }) => authorId === '1001');
  const { registers, rushes, raiseHands } = school;
  for (const rush of rushes) rush.status = 1;
  const before = school.events.length;
  const fields = { group_id: 'math', course_id: 'class-1' };
  classroomService.rows['POST course/closeCourse']?.answer({ school, me, fields } as never);
  expect([...registers, ...rushes, ...raiseHands].map(({ status }) => status)).toEqual([2, 2, 2]);
  expect(school.events.slice(before).map(({ body }) => body.msgCode)).toEqual([
    EVENT.checkInClosed,
    EVENT.rushClosed,
    EVENT.handsClosed,
    EVENT.pickClosed,
    EVENT.classEnded,
  ]);
});
