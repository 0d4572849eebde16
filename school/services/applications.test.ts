/*
 * Checks how applications and invitations to the course `mooc` are answered, by sending requests
 * the way pages do and then looking at what people still have to answer. Each test opens its own
 * school through `openMooc`. `invite` and `apply` create the open questions, further requests
 * answer them, and `asked` reads their status from the messages that are left.
 */
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { applicationService } from './applications';
import { classService } from './classes';
import { courseChangeService } from './courseChanges';
import { messageService } from './messages';

const TEACHER = '1001';
const NEWCOMER = '1008';
/**
 * A refusal comes back as its message and success without data as undefined, so the tests compare
 * results instead of catching errors.
 */
const send = requestsTo([applicationService, classService, courseChangeService, messageService]);
const mooc = { group_id: 'mooc' };
/**
 * The role has to be the one that `invite` offers: `verifyInvite` looks for an invitation with
 * exactly the role that is sent.
 */
const asStudent = { ...mooc, role: 1, class_id: 'mooc-1' };

type Page = { list: { msgStatus: { status: number }[]; body: { msgBody: { content: object } } }[] };
function openMooc() {
  const school = openSchool();
  const messages = (who: string, kind: string) =>
    (send(school, who, `GET message/im/${kind}`, { page_size: 20 }) as Page).list;
  return {
    school,
    /** How what people were asked about the course stands. */
    asked: () =>
      school.messages.flatMap(({ kind, event }) =>
        kind === 'todo' && event.group_id === 'mooc' ? event.msgStatus : [],
      ),
    messages,
    invite: () => send(school, TEACHER, 'POST group/invite', { ...mooc, member_id: NEWCOMER, role: 1 }),
    // `class_id` comes after the spread, so it replaces the class of `asStudent`.
    apply: (class_id = 'mooc-1') => send(school, NEWCOMER, 'POST group/joinGroup', { ...asStudent, class_id }),
  };
}

test('whoever joins in one way has nothing left to answer, and nobody has to answer them', () => {
  const { school, asked, invite, apply } = openMooc();
  expect([invite(), apply()]).toEqual([undefined, undefined]);
  expect(asked()).toEqual([{ status: 0 }, { status: 0 }]);
  send(school, NEWCOMER, 'POST group/verifyInvite', { ...asStudent, verify: 1 });
  // Only the invitation was answered, but `enter` settles the application as well: both go from 0
  // to 2.
  expect(asked()).toEqual([{ status: 2 }, { status: 2 }]);
});

test('whoever has deleted an invitation can be invited again, and refuse that', () => {
  const { school, asked, invite } = openMooc();
  invite();
  expect(invite()).toMatch('还没有答复');
  send(school, NEWCOMER, 'DELETE message/im/todo/empty');
  expect(invite()).toBeUndefined();
  send(school, NEWCOMER, 'POST group/verifyInvite', { ...asStudent, verify: 2 });
  // Two invitations were refused, but the message of the first is deleted, so a single status is
  // left to see.
  expect(asked()).toEqual([{ status: 3 }]);
  expect(invite()).toBeUndefined();
});

test('a deleted class refuses its applicants, who are told why and can apply for another one', () => {
  const { school, asked, messages, apply } = openMooc();
  apply('mooc-3');
  send(school, TEACHER, 'DELETE group/class/:class_id', { ...mooc, class_id: 'mooc-3' });
  expect(asked()).toEqual([{ status: 3 }]);
  expect(messages(NEWCOMER, 'personal')[0]?.body.msgBody.content).toMatchObject({ is_refuse: true, refuse_type: 1 });
  expect(apply('mooc-3')).toBe('class is not exist');
  expect(apply()).toBeUndefined();
  send(school, TEACHER, 'POST group/delGroup', mooc);
  expect(asked()).toEqual([]);
});

test('people of no school can join a course for one school only if it belongs to none', () => {
  const { school, apply } = openMooc();
  const course = school.courses.find(({ id }) => id === 'mooc');
  Object.assign(course ?? {}, { public_type: '3' });
  expect(apply()).toMatch('请先加入学校');
  // Only the course's school has changed since the refusal above, so that alone decides.
  Object.assign(course ?? {}, { school_id: '' });
  expect(apply()).toBeUndefined();
});

test('accepting many applicants says so if there is no room for them', () => {
  const { school, asked, apply } = openMooc();
  apply();
  school.limits.group_member_number = 0;
  expect(send(school, TEACHER, 'POST group/member/verify_invite/all', { ...mooc, verify: 1 })).toBe('too many members');
  // With a limit of 0 even an empty course is full. `enter` refuses before it settles anything, so
  // the application stays open.
  expect(asked()).toEqual([{ status: 0 }]);
});

test('whoever has left the course needs not answer its applicants any more', () => {
  const { school, messages } = openMooc();
  expect(messages('1002', 'todo')).toHaveLength(2);
  send(school, '1002', 'POST group/quitGroup', { group_id: 'math' });
  expect(messages('1002', 'todo')).toEqual([]);
});
