import type { Member, Role } from './records';

export const STUDENT: Role = 1;
export const ASSISTANT: Role = 2;
/** Whoever opened the course. */
export const CREATOR: Role = 3;
export const TEACHER: Role = 4;
export const SUPERVISOR: Role = 5;
export const ADMINISTRATOR: Role = 6;
export const VISITOR: Role = 7;
export const REVIEWER: Role = 8;

/** What people are in a course: their name, and the order in which lists show them. */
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

const among =
  (...roles: Role[]) =>
  (role: MaybeRole) =>
    role !== undefined && roles.includes(role);

/** Visitors have no role in a course, or one of their own. */
export const isVisitor = (role: MaybeRole) => !role || role === VISITOR;
/** May only look. */
export const judgeRoleIsPreviewWeight = among(SUPERVISOR, VISITOR, REVIEWER);
/** Is no member of the course. */
export const judgeRoleIsSpecial = among(SUPERVISOR, ADMINISTRATOR, REVIEWER);
/** May change the course; so may a role that isn't known yet, for the server decides in the end. */
export const judgeRoleHasCourseOperationWeight = (role: MaybeRole) =>
  role !== STUDENT && !judgeRoleIsPreviewWeight(role);

const teaches = among(ASSISTANT, CREATOR, TEACHER);

/** Whose things a member may change or delete, by the role of their owner. */
const MAY_TOUCH: Partial<Record<Role, (role: MaybeRole) => boolean>> = {
  [STUDENT]: teaches,
  [ASSISTANT]: among(CREATOR, TEACHER),
  [TEACHER]: among(CREATOR),
  [SUPERVISOR]: teaches,
  [VISITOR]: teaches,
  [REVIEWER]: teaches,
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
  return target ? (MAY_TOUCH[target.role ?? 0]?.(operator.role) ?? false) : teaches(operator.role);
}

/** A browser takes long to read how Chinese is sorted: only once somebody is. */
let names: Intl.Collator | undefined;
const compareNames = (a = '', b = '') => {
  names ??= new Intl.Collator('zh');
  return names.compare(a, b);
};
const presence = ({ online, online_status }: Member) => online ?? Number(online_status === 'Online');

/**
 * By role, then whoever is online first, then by name. Those who were seen `before` stay where they stood then, whether or
 * not they are still online.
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
