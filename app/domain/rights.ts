import type { Role } from './records';
import { ASSISTANT, CREATOR, judgeRoleHasCourseOperationWeight, STUDENT, TEACHER, VISITOR } from './roles';

/** Who may do what in a course. Screens show and allow what is said here; the school decides in the end. */

const everybody = () => true;
const only =
  (...roles: Role[]) =>
  (role: Role) =>
    roles.includes(role);
const allBut =
  (...roles: Role[]) =>
  (role: Role) =>
    !roles.includes(role);

/** The entries that somebody may open, in their order. */
const openTo =
  <Entry extends string>(rights: Record<Entry, (role: Role) => boolean>) =>
  (role: Role) =>
    (Object.keys(rights) as Entry[]).filter((entry) => rights[entry](role));

export const managementOf = openTo({
  setting: everybody,
  member: allBut(VISITOR),
  review: allBut(VISITOR),
  idea: allBut(STUDENT, VISITOR),
  evaluation: judgeRoleHasCourseOperationWeight,
});
export type Management = ReturnType<typeof managementOf>[number];

export const toolsOf = openTo({
  wrong_book: only(STUDENT),
  appraise: everybody,
  evaluation: only(STUDENT),
  reflect: judgeRoleHasCourseOperationWeight,
});
export type Tool = ReturnType<typeof toolsOf>[number];

/** Whoever supervises a course that is their own may still change it: for that, only their role in it counts. */
export const settingRights = (role: Role, roleInCourse?: Role) => ({
  mayChange: judgeRoleHasCourseOperationWeight(roleInCourse),
  /** for others the settings tell about the course */
  isStaff: only(ASSISTANT, CREATOR, TEACHER)(role),
  seesAccess: role !== STUDENT,
});
