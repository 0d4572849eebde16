import { flag, number, type Read, record, text, time, withDefault } from './read';

const services = {
  /** instant messages: the user's signature */
  baseApi_IM: text,
  /** tokens and the signed-in account */
  baseApi: text,
  /** the course platform: users, schools, supervision, evaluation */
  qmApi: text,
  qmApi_datacenter: text,
  qmApi_common: text,
  /** the platform's web front end, for addresses in codes and links */
  base_homepage: text,
  /** courses, resources, tasks, members, messages */
  baseApi_inner: text,
  /** files, pictures and videos */
  baseApi_out: text,
  statApi: text,
  /** web pages made for phones */
  base_mobilepage: text,
  managerApi: text,
  /** learning records and analytics */
  lrsApi: text,
  chatApi: text,
};
/** The services of a school; each school gives its own address for every one of them. */
export type PrefixKey = keyof typeof services;

export const ApiTable = record({}, services);
export type ApiTable = Read<typeof ApiTable>;

/** An entry of the list from which the user chooses a school. */
export const SchoolEntry = record(
  { code: text, name: text },
  {
    logo: text,
    short_name: text,
    short_logo: text,
    /** whether people may sign in through the school's own authentication */
    show_other_login: flag,
    /** the entry for people who belong to no listed school */
    is_other: flag,
  },
);
export type SchoolEntry = Read<typeof SchoolEntry>;

/** The chosen school as the device keeps it; `version` is the app that fetched the addresses. */
export const SchoolRecord = record(
  { school: SchoolEntry, apis: withDefault(ApiTable, {}), version: withDefault(text, '') },
  /** the code of the school that was chosen first on this device */
  { firstSchool: text },
);
export type SchoolRecord = Read<typeof SchoolRecord>;

/** A school as the course platform lists it; `schoolCertify` is its code in the list above. */
export const PlatformSchool = record(
  { id: text, schoolName: text, schoolCertify: withDefault(text, '') },
  {
    /** in the list of schools with an authentication of their own: the same as `id` */
    schoolId: text,
  },
);
export type PlatformSchool = Read<typeof PlatformSchool>;

/** Removes the platform's pseudo school for people without one. */
export const realSchools = <School extends { schoolName: string }>(schools: School[]) =>
  schools.filter(({ schoolName }) => schoolName !== '自由用户');

/** What a school calls its teaching platform. */
export const PlatformTitle = record({ schoolCertify: text }, { projectTitle: text });
export type PlatformTitle = Read<typeof PlatformTitle>;

export const Term = record({ termCode: text, termName: text, termSort: withDefault(number, 0) }, {});
export type Term = Read<typeof Term>;

/** A section of a school, such as its undergraduates. */
export const Domain = record({ domainCode: text, domainName: text }, {});
export type Domain = Read<typeof Domain>;

export const Department = record({ departmentCode: text, departmentName: text }, {});
export type Department = Read<typeof Department>;

/** The user's place at one of their schools. */
export const SchoolPlace = record(
  { schoolId: text, schoolName: text },
  {
    id: text,
    userId: text,
    departmentCode: text,
    departmentName: text,
    /** number of the student or employee */
    loginName: text,
  },
);
export type SchoolPlace = Read<typeof SchoolPlace>;

/** An application to join a school that hasn't been answered yet. */
export const SchoolApplication = record({ schoolId: text }, { schoolName: text, applyTime: time });
export type SchoolApplication = Read<typeof SchoolApplication>;
