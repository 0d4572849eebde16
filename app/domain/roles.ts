import type { Member, Role } from './records';

export const STUDENT: Role = 1;
export const ASSISTANT: Role = 2;
/** Opened the course. */
export const CREATOR: Role = 3;
export const TEACHER: Role = 4;
export const SUPERVISOR: Role = 5;
export const ADMINISTRATOR: Role = 6;
export const VISITOR: Role = 7;
export const REVIEWER: Role = 8;

/** Names of the roles, and their order in lists. */
const ROLES: Partial<Record<Role, { name: string; rank: number }>> = {
  [STUDENT]: { name: '学生', rank: 5 },
  [ASSISTANT]: { name: '助教', rank: 3 },
  [CREATOR]: { name: '课程创建者', rank: 1 },
  [TEACHER]: { name: '教师', rank: 2 },
  [SUPERVISOR]: { name: '督导', rank: 4 },
  [ADMINISTRATOR]: { name: '平台管理员', rank: 0 },
  [VISITOR]: { name: '访客', rank: 0 },
  [REVIEWER]: { name: '评审员', rank: 0 },
};
type MaybeRole = Role | undefined;

export const getMemberRole = (role: MaybeRole) => ROLES[role ?? 0]?.name ?? '';
export const roleToSorter = (role: MaybeRole) => ROLES[role ?? 0]?.rank ?? 0;

const isOneOf =
  (...roles: Role[]) =>
  (role: MaybeRole) =>
    role !== undefined && roles.includes(role);

/** Visitors have no role in a course, or one of their own. */
export const isVisitor = (role: MaybeRole) => !role || role === VISITOR;
/** May only look. */
export const judgeRoleIsPreviewWeight = isOneOf(SUPERVISOR, VISITOR, REVIEWER);
/** Is no member of the course. */
export const judgeRoleIsSpecial = isOneOf(SUPERVISOR, ADMINISTRATOR, REVIEWER);
/** May change the course. True while the role is loading, since the server has the last word. */
export const judgeRoleHasCourseOperationWeight = (role: MaybeRole) =>
  role !== STUDENT && !judgeRoleIsPreviewWeight(role);

const isTeachingStaff = isOneOf(ASSISTANT, CREATOR, TEACHER);

/** Who may change or delete what belongs to a member, by the role of its owner. */
const MAY_CHANGE: Partial<Record<Role, (role: MaybeRole) => boolean>> = {
  [STUDENT]: isTeachingStaff,
  [ASSISTANT]: isOneOf(CREATOR, TEACHER),
  [TEACHER]: isOneOf(CREATOR),
  [SUPERVISOR]: isTeachingStaff,
  [VISITOR]: isTeachingStaff,
  [REVIEWER]: isTeachingStaff,
};

export function judgeMemberRoleWeight(
  operatorId: string,
  targetId: string,
  members: Member[],
  operatorRole: MaybeRole,
) {
  if (members.length === 0) return isTeachingStaff(operatorRole);
  const operator = members.find(({ user_id }) => user_id === operatorId);
  const target = members.find(({ user_id }) => user_id === targetId);
  if (!operator) return false;
  return target ? (MAY_CHANGE[target.role ?? 0]?.(operator.role) ?? false) : isTeachingStaff(operator.role);
}

/** Created on first use, since a Chinese collator takes browsers long to load. */
let collator: Intl.Collator | undefined;
const compareNames = (a = '', b = '') => {
  collator ??= new Intl.Collator('zh');
  return collator.compare(a, b);
};
const presence = ({ online, online_status }: Member) => online ?? Number(online_status === 'Online');

/**
 * Sorts by role, then online members first, then by name. Members in `before` count as online if they were so then, so
 * that rows don't jump.
 */
export function sortMemberByRule(members: Member[], before?: ReadonlyMap<string, Member>) {
  const presenceOf = (member: Member) => presence(before?.get(member.user_id) ?? member);
  return [...members].sort(
    (a, b) =>
      roleToSorter(a.role) - roleToSorter(b.role) ||
      presenceOf(b) - presenceOf(a) ||
      compareNames(a.nickname, b.nickname),
  );
}
