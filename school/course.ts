import { coverAt } from './covers';
import type { Course } from './records/courses';
import { domains, schoolOf, terms } from './records/schools';
import { refuse } from './refusal';
import type { School } from './school';
import type { Call } from './service';

export const courseOf = ({ courses }: School, group_id: string) =>
  courses.find(({ id }) => id === group_id) ?? refuse(50005, '课程不存在');
/** The same by the id that the course platform has for it. */
export const courseAt = ({ courses }: School, site: string) =>
  courses.find(({ site_id }) => site_id === site) ?? refuse(50005, '课程不存在');
export const memberOf = ({ members }: School, group_id: string, user_id: string) =>
  members.find((member) => member.group_id === group_id && member.user_id === user_id);
/** Removes a user from a course and its groups. */
export function removeMember(school: School, left: { group_id: string; user_id: string }) {
  const stays = ({ group_id, user_id }: typeof left) => group_id !== left.group_id || user_id !== left.user_id;
  school.members = school.members.filter(stays);
  school.subgroupMembers = school.subgroupMembers.filter(stays);
}
export const classOf = ({ classes }: School, group_id: string, class_id = '') =>
  classes.find((known) => known.group_id === group_id && known.class_id === class_id);
export const pageOf = <T>(all: T[], page: number, size: number) => all.slice((page - 1) * size, page * size);

/** A written time in milliseconds. */
export const moment = (written: string) => new Date(written.replace(' ', 'T')).getTime();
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

/** Somebody as the others in a class see them. */
export function personIn(school: School, group_id: string, user_id: string) {
  const { class_id } = memberOf(school, group_id, user_id) ?? {};
  const class_name = classOf(school, group_id, class_id)?.class_name;
  const student_number = school.accounts.find(({ authorId }) => authorId === user_id)?.loginName;
  return { user_id, nickname: nameIn(school, group_id, user_id), class_id, class_name, student_number };
}
