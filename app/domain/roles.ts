import type { Member, Role } from './records';

/** What people are in a course: their name, and the order in which lists show them. */
const ROLES: Partial<Record<Role, { name: string; rank: number }>> = {
  1: { name: '学生', rank: 5 },
  2: { name: '助教', rank: 3 },
  3: { name: '课程创建者', rank: 1 },
  4: { name: '教师', rank: 2 },
  5: { name: '督导', rank: 4 },
  6: { name: '平台管理员', rank: 0 },
  7: { name: '访客', rank: 0 },
  8: { name: '评审员', rank: 0 },
};
type MaybeRole = Role | undefined;

export const getMemberRole = (role: MaybeRole) => ROLES[role ?? 0]?.name ?? '';
export const roleToSorter = (role: MaybeRole) => ROLES[role ?? 0]?.rank ?? 0;

const among =
  (...roles: Role[]) =>
  (role: MaybeRole) =>
    role !== undefined && roles.includes(role);

/** May only look. */
export const judgeRoleIsPreviewWeight = among(5, 7, 8);
/** Is no member of the course. */
export const judgeRoleIsSpecial = among(5, 6, 8);
/** May change the course; so may a role that isn't known yet, for the server decides in the end. */
export const judgeRoleHasCourseOperationWeight = (role: MaybeRole) => !among(1, 5, 7, 8)(role);

const teaches = among(2, 3, 4);

/** Whose things a member may change or delete, by the role of their owner. */
const MAY_TOUCH: Partial<Record<Role, (role: MaybeRole) => boolean>> = {
  1: teaches,
  2: among(3, 4),
  4: among(3),
  5: teaches,
  7: teaches,
  8: teaches,
};

export function judgeMemberRoleWeight(
  operatorId: string,
  targetId: string,
  members: Member[],
  operatorRole: MaybeRole,
) {
  if (members.length === 0) return teaches(operatorRole);
  const operator = members.find(({ user_id }) => user_id === operatorId);
  const target = members.find(({ user_id }) => user_id === targetId);
  if (!operator) return false;
  return target ? (MAY_TOUCH[target.role]?.(operator.role) ?? false) : teaches(operator.role);
}

const names = new Intl.Collator('zh');
const presence = ({ online, online_status }: Member) => online ?? Number(online_status === 'Online');

/** By role, then whoever is online first, then by name. */
export const sortMemberByRule = (members: Member[]) =>
  [...members].sort(
    (a, b) =>
      roleToSorter(a.role) - roleToSorter(b.role) ||
      presence(b) - presence(a) ||
      names.compare(a.nickname ?? '', b.nickname ?? ''),
  );
