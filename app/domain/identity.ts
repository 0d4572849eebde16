import { list, listOrEmpty, number, type Read, record, text } from './read';
import { FileCapacity, type Space, type User, userFields } from './records';

/** The user's roles at one school. */
const SchoolRole = record(
  {},
  {
    schoolId: text,
    schoolInfo: record({}, { id: text, schoolName: text }),
    departmentName: text,
    roleDepartmentList: list(record({}, { domainName: text, roleCode: text })),
    userRoleInfos: list(
      record({}, { roleLevel: number, roleCode: text, roleName: text, roleDomainScopeName: text, roleScopeName: text }),
    ),
  },
);
type SchoolRole = Read<typeof SchoolRole>;

/** The course platform's record of a user. */
export const PlatformUser = record(
  { id: text, authorId: text },
  {
    nickname: text,
    realname: text,
    headImageUrl: text,
    /** the token with which the record was requested */
    token: text,
    userFileCapacityLevel: FileCapacity,
    platformUserRoleInfos: list(record({}, { roleName: text })),
    /** null for people without a school */
    schoolRoleInfos: listOrEmpty(SchoolRole),
  },
);
export type PlatformUser = Read<typeof PlatformUser>;

const STUDENT = 'JS005';
const SPACE_OF_ROLE: Record<string, Pick<Space, 'type' | 'role' | 'title' | 'sort'>> = {
  JS007: { type: 'supervision', role: '督导', title: '督导空间', sort: 3 },
  JS008: { type: 'review', role: '评审', title: '评审空间', sort: 4 },
};
const MANAGEMENT: Record<string, Pick<Space, 'title' | 'sort'>> = {
  XXGLY001: { title: '学校管理空间', sort: 5 },
  JWGLY001: { title: '教务管理空间', sort: 6 },
  YXGLY001: { title: '院系管理空间', sort: 7 },
};

function spacesAtSchool({ schoolId, schoolInfo, departmentName, roleDepartmentList, userRoleInfos }: SchoolRole) {
  const school = { schoolId: schoolId || '', schoolName: schoolInfo?.schoolName || 'xxx学校' };
  const domains: string[] = [];
  const departments = (roleDepartmentList ?? []).flatMap(({ domainName, roleCode = '' }): Space[] => {
    if (domainName) domains.push(domainName);
    const space = SPACE_OF_ROLE[roleCode];
    return space ? [{ ...space, ...school, departmentName: departmentName || '', domainName: domains.join('、') }] : [];
  });
  const management = (userRoleInfos ?? [])
    .filter(({ roleLevel }) => roleLevel !== -1 && roleLevel !== 0)
    .map(
      ({ roleCode = '', roleName = '', roleDomainScopeName, roleScopeName }): Space => ({
        type: 'manager',
        role: roleName,
        ...school,
        roleSpace: roleDomainScopeName ? [roleDomainScopeName, roleScopeName].filter(Boolean).join(' | ') : '',
        ...(MANAGEMENT[roleCode] ?? { title: '管理空间', sort: 8 }),
      }),
    );
  return [...departments, ...management];
}

/** The user's spaces besides the teaching one. */
export const getIdentityList = ({ platformUserRoleInfos, schoolRoleInfos }: Partial<PlatformUser>): Space[] => [
  ...(platformUserRoleInfos ?? []).map(({ roleName }) => ({
    type: 'manager' as const,
    role: roleName,
    title: '平台管理空间',
    sort: 2,
  })),
  ...(schoolRoleInfos ?? []).flatMap(spacesAtSchool),
];

const TEACHING: Space = { type: 'teaching', role: '教师学生', title: '教与学的空间', sort: 1 };

/** The spaces to choose from: the first of each role, sorted. Empty if there is only the teaching space. */
export function manageSpaces(identities: Space[]) {
  if (!identities.length) return [];
  const byRole = new Map<string | undefined, Space>();
  for (const space of [TEACHING, ...identities]) if (!byRole.has(space.role)) byRole.set(space.role, space);
  return [...byRole.values()].sort((a, b) => (a.sort ?? 0) - (b.sort ?? 0));
}

/** Whether the user belongs to a school, and is only a student at each of them. */
export function isRealStudent({ schoolRoleInfos }: Partial<PlatformUser>) {
  const roles = (schoolRoleInfos ?? []).map(({ roleDepartmentList }) => roleDepartmentList ?? []);
  return roles.length > 0 && roles.flat().every(({ roleCode }) => roleCode === STUDENT);
}

const withoutUndefined = <T extends object>(fields: T) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Partial<T>;

/** The user's own fields of the stored record, without the tokens and the like that a sign-in adds. */
export const userFieldsOf = (held: Partial<User>) =>
  withoutUndefined(
    Object.fromEntries(Object.entries(held).filter(([name]) => name === 'id' || name in userFields)),
  ) as Partial<User>;

/** Merges the records of the account service and the course platform. Fields that both lack keep their stored value. */
export function mergeUser(held: Partial<User>, account: Partial<User> | undefined, platform: PlatformUser): User {
  const { id: userId, authorId: id, nickname, realname, schoolRoleInfos: schools } = platform;
  return {
    ...(held.id === id && userFieldsOf(held)),
    ...account,
    ...withoutUndefined({ nickname, realname, fileCapacity: platform.userFileCapacityLevel }),
    ...(platform.headImageUrl && { avatar: platform.headImageUrl }),
    ...(schools && {
      schools,
      isRealStudent: isRealStudent(platform),
      manageSpaces: manageSpaces(getIdentityList(platform)),
    }),
    userId,
    id,
  };
}
