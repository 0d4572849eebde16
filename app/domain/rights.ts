import type { Role } from './records';
import { ASSISTANT, CREATOR, judgeRoleHasCourseOperationWeight, STUDENT, TEACHER, VISITOR } from './roles';

/** Permissions by role. Screens follow these; the server enforces its own. */

const everybody = () => true;
const only =
  (...roles: Role[]) =>
  (role: Role) =>
    roles.includes(role);
const allBut =
  (...roles: Role[]) =>
  (role: Role) =>
    !roles.includes(role);

/** The entries that a role may open, in their order. */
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

export const courseToolsOf = openTo({
  wrong_book: only(STUDENT),
  appraise: everybody,
  evaluation: only(STUDENT),
  reflect: judgeRoleHasCourseOperationWeight,
});
export type Tool = ReturnType<typeof courseToolsOf>[number];

/** A supervisor may also teach the course, so only `roleInCourse` decides whether they may change it. */
export const settingRights = (role: Role, roleInCourse?: Role) => ({
  mayChange: judgeRoleHasCourseOperationWeight(roleInCourse),
  /** others see the settings as information about the course */
  isStaff: only(ASSISTANT, CREATOR, TEACHER)(role),
  seesAccess: role !== STUDENT,
});
