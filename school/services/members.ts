/*
 * Lists the people of a course and changes their nicknames, mutes, roles and membership. Lists are
 * built by joining a stored member with the account and the sign-in state, and then leaving out
 * contacts that the caller may not see. Most changes first get the member from managed, which
 * refuses callers of too low a rank, and then alter that record in place. Events tell the course
 * about mutes, roles and removals, and their order around the change matters where a member
 * leaves.
 */
import { classOf, courseOf, memberOf, nameIn, pageOf, removeMember } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Member } from '../records/courses';
import { refuse } from '../refusal';
import { needReader, needTeacher, ROLE, rank, roleIn, teaches } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { anyText, number, oneOf, optional, text } from '../shapes';
import { endClassOf } from './classroom';

/** A member as the people of the course see them. */
export function memberFor(school: School, member: Member) {
  // A member without an account is still listed, with contacts and student number undefined.
  const account = school.accounts.find(({ authorId }) => authorId === member.user_id);
  // One valid token is enough to be online, however many others of the same person are not valid.
  const online = [...school.tokens.values()].some(
    ({ account: id, state }) => id === member.user_id && state === 'valid',
  );
  // The order matters: a stored ban replaces the default of -1, and nickname comes after the
  // spread so that the name from nameIn wins over the stored one.
  return {
    ban: -1,
    last_join_time: courseOf(school, member.group_id).created_at,
    mobile: account?.phone,
    email: account?.email,
    student_number: account?.loginName,
    online: online ? 1 : 0,
    online_status: online ? 'Online' : 'Offline',
    ...member,
    nickname: nameIn(school, member.group_id, member.user_id),
  };
}

/** The same for one of them. Phone numbers and addresses are for those who teach the course, and everybody's own. */
export function memberSeenBy(caller: Caller, group_id: string) {
  // Worked out once for the whole list, and not again for each member.
  const seesContacts = teaches(caller, group_id);
  return (member: Member) => {
    // Contacts are taken out first and put back only for those who may see them, so for others the
    // keys are missing altogether.
    const { mobile, email, ...known } = memberFor(caller.school, member);
    return seesContacts || member.user_id === caller.me.authorId ? { ...known, mobile, email } : known;
  };
}

/** Somebody whom the caller may manage: those below, and oneself. */
function managed(caller: Caller, group_id: string, user_id: string) {
  const member = memberOf(caller.school, group_id, user_id) ?? refuse(50007, 'not in the group');
  // Has to come before the comparison below, where nobody ranks under themselves. What people may
  // do to themselves is left to each handler.
  if (user_id === caller.me.authorId) return member;
  needTeacher(caller, group_id);
  // Strictly lower, so two people of the same rank cannot manage each other.
  return rank(member.role) < rank(roleIn(caller, group_id)) ? member : refuse(50001, 'no permission');
}

/** Sends an event about a member. */
const sendMemberEvent = (caller: Caller, code: number, { group_id, user_id: id }: Member, change: object = {}) =>
  sendEvent(caller, group_id, code, { id, nickname: nameIn(caller.school, group_id, id), ...change });

const person = { group_id: text, member_id: text };

export const memberService = service(paths.baseApi_inner, 'ov', {
  'GET group/queryMembers': on({ group_id: text, random: optional(number) }, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    return school.members
      .filter(({ group_id }) => group_id === fields.group_id)
      .map(memberSeenBy(call, fields.group_id));
  }),
  /** The same for courses with more members than a phone wants to hold. An empty field asks for everybody. */
  'POST group/mooc/queryMembers': on(
    {
      group_id: text,
      class_id: anyText,
      name: anyText,
      student_number: anyText,
      keyword: anyText,
      page: number,
      page_size: number,
    },
    (call) => {
      const { school, fields } = call;
      const { group_id, class_id, name, student_number, keyword, page, page_size } = fields;
      needReader(call, group_id);
      // class_id needs its own test for an empty value because it is compared for equality. The
      // text fields below need none, since every string includes the empty one.
      const found = school.members
        .filter((member) => member.group_id === group_id && (!class_id || member.class_id === class_id))
        .map(memberSeenBy(call, group_id))
        .filter(({ nickname, student_number: own = '' }) => {
          // Name and student number both have to fit, while the keyword may be in either. Members
          // without a number count as having an empty one, so they drop out only when a number is
          // asked for.
          const isNamed = nickname.includes(name) && own.includes(student_number);
          return isNamed && (nickname.includes(keyword) || own.includes(keyword));
        });
      // count covers all that were found and not just this page, so the app can tell how many
      // pages there are.
      return { data: pageOf(found, page, page_size), count: found.length };
    },
  ),
  'POST group/updateMember': on({ ...person, nickname: optional(text), ban: optional(oneOf(1, -1)) }, (call) => {
    const { group_id, member_id, nickname, ban } = call.fields;
    const member = managed(call, group_id, member_id);
    const own = member_id === call.me.authorId;
    // Both values of ban are truthy, so people can neither mute nor unmute themselves.
    if (own && ban) refuse(50001, 'no permission');
    // The lock stops only changes of one's own nickname; those who manage the member can still
    // change it.
    if (own && courseOf(call.school, group_id).lock === 2) refuse(50002, 'group is lock');
    // A field that was not sent adds nothing here, so its old value stays.
    Object.assign(member, nickname && { nickname }, ban && { ban });
    if (ban) sendMemberEvent(call, EVENT.memberMuted, member, { ban });
  }),
  'POST group/updateRole': on({ ...person, role: oneOf('1', '2', '4'), class_id: optional(text) }, (call) => {
    const { school, me, fields } = call;
    const { group_id, member_id, class_id } = fields;
    const member = managed(call, group_id, member_id);
    const role = Number(fields.role);
    // Members can lower their own role, and promote others to just below it.
    const highest = rank(roleIn(call, group_id)) - (member_id === me.authorId ? 0 : 1);
    // For a caller of rank 3, the highest is 2 for others and 3 for oneself. A creator's role
    // cannot change here at all, not even by their own wish; changecreator does that, and names a
    // successor.
    if (member.role === ROLE.creator || rank(role) > highest) refuse(50001, 'no permission');
    const classes = school.classes.filter((known) => known.group_id === group_id);
    // Courses without classes accept students without a class.
    if (role === ROLE.student && classes.length && !classOf(school, group_id, class_id))
      refuse(3003204, 'needs a class');
    // class_id is written even if it was not sent, so a member who changes role without one loses
    // the old class.
    Object.assign(member, { role, class_id });
    sendMemberEvent(call, EVENT.roleChanged, member, { new_role: role });
    if (role === ROLE.student) endClassOf(call, member);
    return memberFor(school, member);
  }),
  'POST group/delMember': on(person, (call) => {
    const { school, me, fields } = call;
    const member = managed(call, fields.group_id, fields.member_id);
    if (member.role === ROLE.creator) refuse(50039, 'creators stay');
    // managed lets people through for themselves, so leaving by this path has to be refused
    // separately.
    if (fields.member_id === me.authorId) refuse(50001, 'no permission');
    // Sent with two codes: apps use one in the course, and the other among the messages.
    for (const code of [EVENT.memberRemoved, EVENT.removedFromCourse]) sendMemberEvent(call, code, member);
    // Comes after the events, because sendMemberEvent looks up the member's name in the course.
    removeMember(school, member);
    endClassOf(call, member);
  }),
  'POST group/member/changecreator': on({ group_id: text, target_user_id: text }, (call) => {
    const { school, me, fields } = call;
    const { group_id, target_user_id } = fields;
    const mine = memberOf(school, group_id, me.authorId);
    if (mine?.role !== ROLE.creator) return refuse(50001, 'no permission');
    const next = memberOf(school, group_id, target_user_id);
    // This also refuses handing the course to oneself, as the caller is the creator and not a
    // teacher.
    if (next?.role !== ROLE.teacher) return refuse(3003113, 'not a teacher');
    // Both roles and the creator of the course have to change together. The checks of both roles
    // come before the first write, so a refusal there leaves everything as it was.
    mine.role = ROLE.teacher;
    next.role = ROLE.creator;
    courseOf(school, group_id).creator = target_user_id;
    for (const member of [next, mine]) sendMemberEvent(call, EVENT.roleChanged, member, { new_role: member.role });
    return [next, mine].map(({ user_id, role }) => ({ user_id, role }));
  }),
});
