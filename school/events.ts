import { courseOf, nameIn } from './course';
import { EVENT } from './eventCodes';
import { type Kind, type Message, newEvent, operatorOf, type SchoolEvent } from './records/events';
import type { Subgroup } from './records/subgroups';
import { isTeaching, roleIn } from './rights';
import type { School } from './school';
import type { Caller } from './service';

/** Events that are also stored as messages, by the kind of message. */
const KINDS: Partial<Record<Kind, number[]>> = {
  todo: [EVENT.invitation, EVENT.application, EVENT.friendRequest, EVENT.cloneRequest, EVENT.mergeRequest],
  task_notice: [
    EVENT.answersReturned,
    EVENT.taskPublished,
    EVENT.taskRevoked,
    EVENT.taskChanged,
    EVENT.peerMarkingFailed,
  ],
  announcement: [EVENT.announcement],
  personal: [
    EVENT.applicationAnswered,
    EVENT.cloneAnswered,
    EVENT.appraisalPublished,
    EVENT.mergeAnswered,
    EVENT.reviewAnswered,
    EVENT.schoolAnswered,
    EVENT.feedbackAnswered,
  ],
};
const kindOf = (code: number) => (Object.keys(KINDS) as Kind[]).find((kind) => KINDS[kind]?.includes(code));

/**
 * The recipients of an event: one user if it asks or answers them, the teachers for an application, or else all members
 * of the course and everybody in its live class, who may only be watching.
 */
function recipientsOf(school: School, { group_id, body: { msgCode, msgBody } }: SchoolEvent, kind?: Kind) {
  const { members, liveClasses } = school;
  const people = members.filter((member) => member.group_id === group_id);
  const applies = msgCode === EVENT.application;
  const isForOne = msgCode === EVENT.answersReturned || (kind && ['todo', 'personal', 'system'].includes(kind));
  if (!applies && isForOne) return [String(msgBody.content.user_id)];
  const told = people.filter(({ role }) => !applies || isTeaching(role)).map(({ user_id }) => user_id);
  const inClass = kind ? undefined : liveClasses.find(({ id }) => id === msgBody.content.course_id);
  return new Set([...told, ...(inClass?.present ?? [])]);
}

/** Stores an event and delivers it: at once to connected devices, and as a message. */
export function deliver(school: School, event: SchoolEvent, kind = kindOf(event.body.msgCode), except?: string[]) {
  school.events.push(event);
  for (const user_id of recipientsOf(school, event, kind)) {
    if (except?.includes(user_id)) continue;
    // The sender gets no message, but their other devices need the event.
    if (kind && user_id !== event.fromAccount) school.messages.push({ user_id, kind, event, isRead: false });
    const text = JSON.stringify({ event: 'text', body: JSON.stringify(event.body) });
    for (const line of school.lines.get(user_id) ?? []) line.send(text);
  }
}

/** Sends an event about what the caller has done in a course, or has asked for. */
export function sendEvent(
  { school, me }: Caller,
  group_id: string,
  msgCode: number,
  content: object = {},
  { role, subgroup, except }: { role?: number; subgroup?: Subgroup; except?: string[] } = {},
) {
  const { id, name, cover_img } = courseOf(school, group_id);
  const operator = operatorOf(me, nameIn(school, id, me.authorId), role ?? roleIn({ school, me }, id));
  const place = subgroup
    ? { subgroup: { id: subgroup.id, group_id, schemas_id: subgroup.subgroup_schemas_id, name: subgroup.group_name } }
    : { group: { id, name, cover_img } };
  const msgBody = { operator, ...place, content: { ...content } };
  deliver(school, newEvent(school.events.length, { group_id, msgCode, msgBody }), undefined, except);
}

/** As a message, an announcement is identified by its own id. */
export const messageId = ({ kind, event: { body } }: Message) =>
  kind === 'announcement' ? String(body.msgBody.content.id) : body.msgId;

/** The applications or invitations with this code that haven't been answered yet: all, or those of somebody. */
export const unanswered = ({ events }: School, group_id: string, code: number, who?: string) =>
  events.filter(({ msgStatus, body, group_id: course, fromAccount }) => {
    const { user_id: newcomer = fromAccount } = body.msgBody.content;
    return body.msgCode === code && course === group_id && !msgStatus[0]?.status && (!who || newcomer === who);
  });
export const settle = (event: SchoolEvent, status: number) => {
  event.msgStatus = [{ status }];
};
