import { courseOf, nameIn } from './course';
import { EVENT } from './eventCodes';
import { type Kind, type Message, newEvent, operatorOf, type SchoolEvent } from './records/events';
import type { Subgroup } from './records/subgroups';
import { isTeaching, roleIn } from './rights';
import type { School } from './school';
import type { Caller } from './service';

/** Events that those concerned also find among their messages. */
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
 * Whom an event concerns: one person where it asks or answers somebody, else everybody who is in the course, or in the
 * live class of which it tells: some only watch that.
 */
function concerned(school: School, { group_id, body: { msgCode, msgBody } }: SchoolEvent, kind?: Kind) {
  const { members, liveClasses } = school;
  const people = members.filter((member) => member.group_id === group_id);
  const applies = msgCode === EVENT.application;
  const isForOne = msgCode === EVENT.answersReturned || (kind && ['todo', 'personal', 'system'].includes(kind));
  if (!applies && isForOne) return [String(msgBody.content.user_id)];
  const told = people.filter(({ role }) => !applies || isTeaching(role)).map(({ user_id }) => user_id);
  const inClass = kind ? undefined : liveClasses.find(({ id }) => id === msgBody.content.course_id);
  return new Set([...told, ...(inClass?.present ?? [])]);
}

/** Keeps an event, and brings it to those whom it concerns: at once if they are connected, and as a message. */
export function spread(school: School, event: SchoolEvent, kind = kindOf(event.body.msgCode)) {
  school.events.push(event);
  for (const user_id of concerned(school, event, kind)) {
    // What somebody did is no news to them, but their other devices have to follow.
    if (kind && user_id !== event.fromAccount) school.messages.push({ user_id, kind, event, isRead: false });
    const text = JSON.stringify({ event: 'text', body: JSON.stringify(event.body) });
    for (const line of school.lines.get(user_id) ?? []) line.send(text);
  }
}

/** Tells what the caller has done in a course, or wants there. */
export function tell(
  { school, me }: Caller,
  group_id: string,
  msgCode: number,
  content: object = {},
  { role, subgroup }: { role?: number; subgroup?: Subgroup } = {},
) {
  const { id, name, cover_img } = courseOf(school, group_id);
  const operator = operatorOf(me, nameIn(school, id, me.authorId), role ?? roleIn({ school, me }, id));
  const place = subgroup
    ? { subgroup: { id: subgroup.id, group_id, schemas_id: subgroup.subgroup_schemas_id, name: subgroup.group_name } }
    : { group: { id, name, cover_img } };
  const msgBody = { operator, ...place, content: { ...content } };
  spread(school, newEvent(school.events.length, { group_id, msgCode, msgBody }));
}

/** An announcement goes by its own id among the messages too. */
export const messageId = ({ kind, event: { body } }: Message) =>
  kind === 'announcement' ? String(body.msgBody.content.id) : body.msgId;

/** What somebody was asked with `toastRefusal`, and has not answered yet. */
export const unanswered = ({ events }: School, group_id: string, code: number) =>
  events.filter(
    ({ msgStatus, body, group_id: course }) => body.msgCode === code && course === group_id && !msgStatus[0]?.status,
  );
