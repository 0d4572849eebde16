import { coverAt } from './covers';
import type { Account } from './records/accounts';
import { newEvent } from './records/courseNews';
import type { Course, Member } from './records/courses';
import { domains, schoolOf, terms } from './records/schools';
import { ROLE, roleIn } from './rights';
import type { School } from './school';
import { type Call, type Caller, refuse } from './service';

export const courseOf = ({ courses }: School, group_id: string) =>
  courses.find(({ id }) => id === group_id) ?? refuse(50005, 'group is not exist');
/** The same by the id that the course platform has for it. */
export const courseAt = ({ courses }: School, site: string) =>
  courses.find(({ site_id }) => site_id === site) ?? refuse(50005, 'site is not exist');
export const memberOf = ({ members }: School, group_id: string, user_id: string) =>
  members.find((member) => member.group_id === group_id && member.user_id === user_id);
export const classOf = ({ classes }: School, group_id: string, class_id = '') =>
  classes.find((known) => known.group_id === group_id && known.class_id === class_id);
export const pageOf = <T>(all: T[], page: number, size: number) => all.slice((page - 1) * size, page * size);

const moment = (written: string) => new Date(written.replace(' ', 'T')).getTime();
/** 1 running, 2 about to start, 3 over */
export const timeFlag = ({ start_time, end_time }: Course) =>
  moment(end_time) < Date.now() ? 3 : moment(start_time) > Date.now() ? 2 : 1;

/** A course's record as the school gives it out. */
export const recordOf = ({ school, origin }: Pick<Call, 'school' | 'origin'>, { cover, ...course }: Course) => ({
  ...course,
  cover_img: course.cover_img || coverAt(origin, cover),
  course_status: school.liveClasses.some(({ group_id, end_time }) => group_id === course.id && !end_time) ? 1 : null,
  school_name: schoolOf(course.school_id)?.schoolName ?? null,
  term_name: terms().find(({ termCode }) => termCode === course.term_code)?.termName ?? '',
  domain_name: domains.find(({ domainCode }) => domainCode === course.domain_code)?.domainName ?? '',
});

/** What somebody is called in a course. */
export const nameIn = (school: School, group_id: string, user_id: string) =>
  memberOf(school, group_id, user_id)?.nickname ??
  school.accounts.find(({ authorId }) => authorId === user_id)?.nickname ??
  user_id;

/** Lets the people of a course know what the caller has done, or wants. */
export function tell(caller: Caller, group_id: string, msgCode: number, content: object = {}, role?: number) {
  const { school, me } = caller;
  const { id, name, cover_img } = courseOf(school, group_id);
  const event = newEvent(school.events.length, msgCode, {
    operator: { id: me.authorId, nickname: nameIn(school, id, me.authorId), role: role ?? roleIn(caller, id) },
    group: { id, name, cover_img },
    content: { ...content },
  });
  school.events.push(event);
}
/** What somebody was asked with `tell`, and has not answered yet. */
export const unanswered = ({ events }: School, group_id: string, code: number) =>
  events.filter(
    ({ msgStatus, body: { msgCode, msgBody } }) =>
      msgCode === code && msgBody.group.id === group_id && !msgStatus[0]?.status,
  );

/** Makes somebody a member. Students join one of the course's classes. */
export function enter(school: School, account: Account, place: Omit<Member, 'user_id'>) {
  const { group_id, role, class_id } = place;
  const teachingClass = classOf(school, group_id, class_id);
  if (role === ROLE.student && !teachingClass) refuse(3003196, 'class is not exist');
  const people = school.members.filter((member) => member.group_id === group_id).length;
  if (people >= school.limits.group_member_number) refuse(70002, 'too many members');
  school.members.push({ ...place, user_id: account.authorId });
  tell({ school, me: account }, group_id, 20004, { class_id, class_name: teachingClass?.class_name });
}
