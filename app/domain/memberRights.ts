import type { Member, Role } from './records';
import { ASSISTANT, CREATOR, judgeRoleIsPreviewWeight, STUDENT, TEACHER } from './roles';

/** The signed-in user, with the role that they have in the course. */
export type Viewer = { id?: string; role: Role };
type Person = Pick<Member, 'user_id' | 'role'>;

/** Whose profile a role may open, besides their own. */
const MAY_OPEN: Partial<Record<Role, (role?: Role) => boolean>> = {
  [CREATOR]: () => true,
  [TEACHER]: (role) => role === ASSISTANT || role === STUDENT,
  [ASSISTANT]: (role) => role === STUDENT,
};

export const mayOpenMember = (viewer: Viewer, { user_id, role }: Person) =>
  !judgeRoleIsPreviewWeight(viewer.role) && (user_id === viewer.id || Boolean(MAY_OPEN[viewer.role]?.(role)));

/** The roles in which the viewer can admit others to the course: none above their own, and none at all for students. */
export function rolesToAdmit(viewer?: Role) {
  if (viewer === STUDENT) return [];
  return viewer === ASSISTANT ? [STUDENT, ASSISTANT] : [STUDENT, ASSISTANT, TEACHER];
}

/** The roles that the viewer can give to a member. */
function rolesToGive(viewer: Role, isOwn: boolean) {
  if (viewer === STUDENT || (viewer === CREATOR && isOwn)) return [];
  if (viewer === CREATOR || isOwn) return rolesToAdmit(viewer);
  return viewer === ASSISTANT ? [STUDENT] : [STUDENT, ASSISTANT];
}

/** What the viewer sees of a member whose profile they may open, and what they may change. */
export function memberRights(viewer: Viewer, { user_id, role }: Person) {
  const isOwn = user_id === viewer.id;
  const isStaff = viewer.role !== STUDENT;
  // The member may be promoted above the viewer while their profile is open.
  const manages = isStaff && mayOpenMember(viewer, { user_id, role });
  return {
    mayRename: manages,
    /** sees the class of a student, and may choose another one */
    hasClass: isStaff && role === STUDENT,
    /** sees phone number and e-mail address in full */
    seesContacts: isOwn || viewer.role === CREATOR || viewer.role === TEACHER,
    /** the roles that the member can be given; without any there is no choice at all */
    roles: manages ? rolesToGive(viewer.role, isOwn) : [],
    mayMute: manages && !isOwn,
    mayRemove: manages && !isOwn,
    mayTransfer: viewer.role === CREATOR && role === TEACHER,
  };
}
