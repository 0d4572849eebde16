/** The services of a school; each school gives its own address for every one of them. */
export type PrefixKey =
  /** instant messages: the user's signature */
  | 'baseApi_IM'
  /** tokens and the signed-in account */
  | 'baseApi'
  /** the course platform: users, schools, supervision, evaluation */
  | 'qmApi'
  | 'qmApi_datacenter'
  | 'qmApi_common'
  /** the platform's web front end, for addresses in codes and links */
  | 'base_homepage'
  /** courses, resources, tasks, members, messages */
  | 'baseApi_inner'
  /** files, pictures and videos */
  | 'baseApi_out'
  | 'statApi'
  /** web pages made for phones */
  | 'base_mobilepage'
  | 'managerApi'
  /** learning records and analytics */
  | 'lrsApi'
  | 'chatApi';

export type ApiTable = Partial<Record<PrefixKey, string>>;

/** An entry of the list from which the user chooses a school. */
export interface SchoolEntry {
  code: string;
  name: string;
  logo?: string;
  short_name?: string;
  short_logo?: string;
  /** whether people may sign in through the school's own authentication */
  show_other_login?: boolean;
  /** the entry for people who belong to no listed school */
  is_other?: boolean;
}

/** The chosen school as the device keeps it; `version` is the app that fetched the addresses. */
export interface SchoolRecord {
  school: SchoolEntry;
  apis: ApiTable;
  version: string;
}

/** A school as the course platform lists it; `schoolCertify` is its code in the list above. */
export interface PlatformSchool {
  id: string;
  schoolName: string;
  schoolCertify: string;
  /** in the list of schools with an authentication of their own: the same as `id` */
  schoolId?: string;
}

/** The platform lists one more school, for people who have none. Nobody chooses it. */
export const realSchools = <School extends { schoolName: string }>(schools: School[]) =>
  schools.filter(({ schoolName }) => schoolName !== '自由用户');

/** What a school calls its teaching platform. */
export interface PlatformTitle {
  schoolCertify: string;
  projectTitle?: string;
}

export interface Term {
  termCode: string;
  termName: string;
  termSort: number;
}

/** A section of a school, such as its undergraduates. */
export interface Domain {
  domainCode: string;
  domainName: string;
}

export interface Department {
  departmentCode: string;
  departmentName: string;
}

/** What somebody is at one of their schools. */
export interface SchoolPlace extends Partial<Department> {
  id: string;
  userId: string;
  schoolId: string;
  schoolName: string;
  /** number of the student or employee */
  loginName?: string;
}

/** A wish to join a school that its office has not answered yet. */
export interface SchoolApplication {
  schoolId: string;
  schoolName: string;
  applyTime: string;
}
