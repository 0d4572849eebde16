import { courseOf, timeFlag } from './course';
import { refuse } from './refusal';
import type { School } from './school';
import type { Call, Caller } from './service';

export const ROLE = {
  student: 1,
  assistant: 2,
  creator: 3,
  teacher: 4,
  supervisor: 5,
  visitor: 7,
  reviewer: 8,
} as const;
const TEACHES: number[] = [ROLE.assistant, ROLE.creator, ROLE.teacher];
const RANKS: number[] = [ROLE.student, ROLE.assistant, ROLE.teacher, ROLE.creator];
/** The rank of a role. People outside a course rank with its students. */
export const rank = (role?: number) => Math.max(RANKS.indexOf(role ?? ROLE.student), 0);
const WATCHES: Record<string, number> = { JS007: ROLE.supervisor, JS008: ROLE.reviewer };

/** Somebody who wants to look into a course, perhaps as a visitor. */
export type Reader = Caller & Pick<Call, 'header'>;

/** What somebody is in a course: its members have their role, supervisors and reviewers theirs, others visit. */
export function roleIn({ school, me }: Caller, group_id: string): number {
  if (!school.courses.some(({ id }) => id === group_id)) refuse(50005, '课程不存在');
  const member = school.members.find(({ user_id, group_id: id }) => user_id === me.authorId && id === group_id);
  return member?.role ?? me.departments.map(({ roleCode }) => WATCHES[roleCode]).find(Boolean) ?? ROLE.visitor;
}

export const isTeaching = (role: number) => TEACHES.includes(role);
export const teaches = (caller: Caller, group_id: string) => isTeaching(roleIn(caller, group_id));
/** Students and visitors see only what has been opened to them. */
export const seesAll = (role: number) => role !== ROLE.student && role !== ROLE.visitor;
const OVER = 3;
const CONTENT = 1;
/** Whether a course is over, and its teachers have closed its content to students like the caller. */
export const isClosedTo = (caller: Caller, group_id: string) =>
  roleIn(caller, group_id) === ROLE.student &&
  timeFlag(courseOf(caller.school, group_id)) === OVER &&
  !caller.school.courseSettings.some((one) => one.group_id === group_id && one.can_watch_module.includes(CONTENT));
/** Refuses everybody but the course's teachers and assistants. */
export const needTeacher = (caller: Caller, group_id: string) => teaches(caller, group_id) || refuse(50001, '没有权限');
/** Refuses people who only visit the course. */
export const needMember = (caller: Caller, group_id: string) => {
  const role = roleIn(caller, group_id);
  return role === ROLE.visitor ? refuse(50007, '您不在此课程中') : role;
};
/** Refuses students, too: the others may see how everybody does. */
export const needNonStudent = (caller: Caller, group_id: string) =>
  needMember(caller, group_id) === ROLE.student ? refuse(50001, 'no permission') : undefined;
/** For what visitors may read too, once the course has let them in to look around. */
export function needReader(caller: Reader, group_id: string) {
  const visit = caller.school.visitors.get(caller.header('x-course-access') ?? '');
  if (visit?.group_id !== group_id || visit.user_id !== caller.me.authorId) needMember(caller, group_id);
}

export const studentsOf = (school: School, group_id: string) =>
  school.members.filter((member) => member.group_id === group_id && member.role === ROLE.student);
