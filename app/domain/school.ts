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
