import type { Account } from './accounts';

/** A school of the platform. Apps choose it by `schoolCertify`. */
type PlatformSchool = {
  id: string;
  schoolName: string;
  schoolCertify: string;
  /** what it calls its teaching platform */
  projectTitle: string;
  /** people may sign in through an authentication of the school's own */
  cas: boolean;
};

/** Somebody's place at a school. */
export type Place = { id: string; userId: string; schoolId: string; loginName?: string; departmentCode?: string };
/** Somebody's wish to join a school, until its office answers. */
export type Application = Omit<Place, 'departmentCode'> & { roleCode: string; applyTime: string };
export type Feedback = { userId: string; title: string; content: string; phone: string; attachmentId: string };
/** A sign-in on the web that waits for a phone to scan its code. */
export type WebSignIn = { id: string; state: 'open' | 'scanned' | 'confirmed' | 'cancelled'; userId?: string };
/** A file of the object store that the platform knows. */
export type Attachment = { id: string; filename: string; mimetype: string; ossUrl: string; ossEndpoint: string };

export const schools: PlatformSchool[] = [
  { id: '1', schoolName: '示范大学', schoolCertify: 'demo', projectTitle: '示范云课堂', cas: true },
  { id: '2', schoolName: '空白学院', schoolCertify: 'empty', projectTitle: '', cas: false },
  {
    id: '3',
    schoolName: '海滨师范学院附属远程与继续教育学院（东校区）',
    schoolCertify: 'coast',
    projectTitle: '',
    cas: true,
  },
  { id: '9', schoolName: '自由用户', schoolCertify: 'other', projectTitle: '', cas: true },
];
export const schoolOf = (id: string | undefined) => schools.find((school) => school.id === id);

export const departments = [
  { departmentCode: 'D01', departmentName: '数学与统计学院' },
  { departmentCode: 'D02', departmentName: '教学质量中心' },
  { departmentCode: 'D03', departmentName: '外国语学院' },
];
export const departmentName = (code?: string) =>
  departments.find(({ departmentCode }) => departmentCode === code)?.departmentName ?? '';

export const domains = [
  { domainCode: 'BK', domainName: '本科' },
  { domainCode: 'YJS', domainName: '研究生' },
];

/** This academic year's terms, in no order; the app sorts them. */
export function terms() {
  const now = new Date();
  const year = now.getMonth() < 7 ? now.getFullYear() - 1 : now.getFullYear();
  const term = (start: number, half: number) => ({
    termCode: `${start}-${start + 1}-${half}`,
    termName: `${start}-${start + 1}学年第${half === 1 ? '一' : '二'}学期`,
    termSort: start * 10 + half,
  });
  return [term(year, 1), term(year - 1, 2), term(year, 2)];
}

/** Everybody with a role belongs to the demo school; their places there can change. */
export const seedPlaces = (accounts: Account[]): Place[] =>
  accounts
    .filter((account) => account.departments.length)
    .map(({ id, loginName, departments: [first] }) => ({
      id: `place-${id}`,
      userId: id,
      schoolId: '1',
      loginName,
      departmentCode: departments.find((known) => known.departmentName === first?.departmentName)?.departmentCode,
    }));
