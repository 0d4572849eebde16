/*
 * Brings people into courses, either because they apply or because they are invited. Both ways end
 * in `enter`, which checks class and room, adds the member and settles whatever was still open
 * between that person and the course. `decide` answers one application and `decideAll` many, while
 * an invited person answers for themselves through `group/verifyInvite`. Applications and
 * invitations are events of the school, and their status tells whether somebody still has to
 * answer.
 */
import { classOf, memberOf, pageOf } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent, settle, unanswered } from '../events';
import { paths } from '../prefixes';
import type { Account } from '../records/accounts';
import { daysFromNow, type Member } from '../records/courses';
import type { SchoolEvent } from '../records/events';
import { schoolOf } from '../records/schools';
import { refuse } from '../refusal';
import { needTeacher, ROLE, rank, roleIn } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { list, number, oneOf, optional, text } from '../shapes';

/**
 * `AGREE` and `REFUSE` are what a request sends as `verify`; `AGREED` and `REFUSED` are what
 * `settle` stores. The two sets must not be mixed: 2 means no in a request, but yes in a stored
 * status.
 */
export const AGREE = 1;
export const REFUSE = 2;
export const AGREED = 2;
export const REFUSED = 3;
const ALREADY_MEMBER = 50006;
const accountOf = ({ accounts }: School, id: string) =>
  accounts.find(({ authorId }) => authorId === id) ?? refuse(40404, 'user not found');

/** Makes somebody a member. Students join one of the course's classes. */
export function enter(school: School, account: Account, place: Omit<Member, 'user_id'>) {
  // Everything that can be refused is checked before the first change, so a refused entry leaves
  // members and open questions as they were.
  const { group_id, role, class_id } = place;
  const teachingClass = classOf(school, group_id, class_id);
  if (role === ROLE.student && !teachingClass) refuse(3003196, 'class is not exist');
  // People of every role count towards the limit. With a limit of 30, the 30th still gets in, and
  // the next one finds 30 >= 30 and is refused.
  const people = school.members.filter((member) => member.group_id === group_id).length;
  if (people >= school.limits.group_member_number) refuse(70002, 'too many members');
  school.members.push({ ...place, user_id: account.authorId, last_join_time: daysFromNow(0) });
  // They may have come in another way than the one that somebody still has to answer.
  for (const code of [EVENT.application, EVENT.invitation])
    for (const event of unanswered(school, group_id, code, account.authorId)) settle(event, AGREED);
  // The new member is the sender, even if a teacher let them in.
  sendEvent({ school, me: account }, group_id, EVENT.memberJoined, { class_id, class_name: teachingClass?.class_name });
}

/** Lets an applicant in or sends them away, and tells them. */
export function decide(caller: Caller, application: SchoolEvent, verify: number, reason: object = {}) {
  const { school } = caller;
  const { group_id } = application;
  const { operator, content } = application.body.msgBody;
  const class_id = content.class_id as string | undefined;
  // This holds for both verdicts: nobody can accept or turn away an applicant for a role that
  // ranks above their own.
  if (rank(operator.role) > rank(roleIn(caller, group_id))) refuse(50001, 'no permission');
  // `enter` settles the application itself, so only a refusal is settled here. If `enter` refuses,
  // the application stays open and the applicant is told nothing.
  if (verify === AGREE) enter(school, accountOf(school, operator.id), { group_id, role: operator.role, class_id });
  else settle(application, REFUSED);
  sendEvent(caller, group_id, EVENT.applicationAnswered, {
    ...content,
    user_id: operator.id,
    verify,
    is_refuse: verify !== AGREE,
    ...reason,
  });
}
/** The same for many, up to one that is refused. */
function decideAll(caller: Caller, group_id: string, verify: number, chosen = (_: string) => true) {
  needTeacher(caller, group_id);
  // With room for one and three applicants, the first gets in, the second ends the loop with
  // 70002, and the third isn't looked at.
  for (const application of unanswered(caller.school, group_id, EVENT.application)) {
    if (chosen(application.body.msgId)) decide(caller, application, verify);
  }
}

const verdict = { group_id: text, verify: oneOf(AGREE, REFUSE) };

/** People who want to join a course, and people who are asked to. */
export const applicationService = service(paths.baseApi_inner, 'ov', {
  'GET message/im/group/apply': on(
    { group_id: text, msg_codes: oneOf(EVENT.application), page_index: number, page_size: number },
    (call) => {
      const { group_id, msg_codes, page_index, page_size } = call.fields;
      needTeacher(call, group_id);
      // Answered applications are listed too. `filter` makes a new array, so reversing it below
      // leaves the school's events in their order.
      const applications = call.school.events.filter(
        ({ body, group_id: course }) => body.msgCode === msg_codes && course === group_id,
      );
      return { list: pageOf(applications.reverse(), page_index, page_size) };
    },
  ),
  'POST group/verify': on({ ...verdict, member_id: text, class_id: optional(text) }, (call) => {
    const { group_id, verify, member_id, class_id } = call.fields;
    needTeacher(call, group_id);
    if (memberOf(call.school, group_id, member_id)) refuse(ALREADY_MEMBER, 'The user is already a member of the group');
    // The class must be the one applied for; leaving it out finds only an application that names
    // no class.
    const theirs = unanswered(call.school, group_id, EVENT.application, member_id).find(
      ({ body }) => body.msgBody.content.class_id === class_id,
    );
    decide(call, theirs ?? refuse(50058, '该申请已处理或不存在'), verify);
  }),
  'POST group/member/verify_invite/all': on(verdict, (call) => {
    decideAll(call, call.fields.group_id, call.fields.verify);
  }),
  'POST group/member/verify_invite/batch': on({ ...verdict, apply_msg_ids: list(text) }, (call) => {
    const { group_id, verify, apply_msg_ids } = call.fields;
    decideAll(call, group_id, verify, (id) => apply_msg_ids.includes(id));
  }),

  'GET group/member/apply/info': on({ group_id: text, username: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    // Only a complete login name, phone number or email address matches, not a part of one.
    const named = ({ loginName, phone, email }: Account) => [loginName, phone, email].includes(fields.username);
    return school.accounts.filter(named).map(({ authorId, nickname, realname, loginName, departments }) => {
      const role = memberOf(school, fields.group_id, authorId)?.role;
      return {
        user_info: {
          authorId,
          nickname,
          realname,
          loginName: loginName ?? '',
          schoolName: departments.length ? schoolOf('1')?.schoolName : '',
        },
        ...(role && { member: { status: 2, role } }),
      };
    });
  }),
  'POST group/invite': on({ group_id: text, member_id: text, role: oneOf(1, 2, 4) }, (call) => {
    const { school, fields } = call;
    const { group_id, member_id, role } = fields;
    needTeacher(call, group_id);
    // Inviters can offer at most their own rank, as with applications.
    if (rank(role) > rank(roleIn(call, group_id))) refuse(50001, 'no permission');
    const { authorId, nickname } = accountOf(school, member_id);
    if (memberOf(school, group_id, authorId)) refuse(ALREADY_MEMBER, 'The user is already a member of the group');
    // Whoever has deleted an invitation can't answer it any more.
    const invited = unanswered(school, group_id, EVENT.invitation, member_id).some((invitation) =>
      school.messages.some(({ event }) => event === invitation),
    );
    if (invited) refuse(50057, `${nickname}还没有答复上一次邀请，请耐心等待。`);
    sendEvent(call, group_id, EVENT.invitation, { user_id: member_id, nickname, be_join_role: role });
  }),
  'POST group/verifyInvite': on(
    { ...verdict, nickname: optional(text), class_id: optional(text), role: oneOf(1, 2, 4) },
    (call) => {
      const { school, me, fields } = call;
      // All fields but `verify` become part of the member's entry.
      const { verify, ...place } = fields;
      // There can be several: an invitation whose message was deleted stays unanswered when the
      // next one is sent. One with the right role is enough to join, so nobody can pick a higher
      // role than they were offered.
      const invitations = unanswered(school, place.group_id, EVENT.invitation, me.authorId);
      if (!invitations.some(({ body }) => body.msgBody.content.be_join_role === place.role)) {
        refuse(50001, 'not invited');
      }
      // Agreeing needs no `settle` here because `enter` does it. Refusing settles all open
      // invitations, whatever role they offer.
      if (verify === AGREE) enter(school, me, place);
      else for (const invitation of invitations) settle(invitation, REFUSED);
    },
  ),
});
