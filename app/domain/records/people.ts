import { flag, list, number, oneOf, orNull, type Read, record, text, time } from '../read';

/** What somebody is in a course; `domain/roles` names them. */
export type Role = number;

export const SchoolMembership = record({}, { schoolId: text, schoolInfo: record({}, { id: text, schoolName: text }) });
export type SchoolMembership = Read<typeof SchoolMembership>;

/** One of the places a user may work in, such as teaching or supervision. */
export const Space = record(
  { type: oneOf('teaching', 'manager', 'supervision', 'review'), title: text },
  {
    role: text,
    sort: number,
    schoolId: text,
    schoolName: text,
    departmentName: text,
    domainName: text,
    roleSpace: text,
  },
);
export type Space = Read<typeof Space>;

/** What users may use; sizes in megabytes. */
export const FileCapacity = record(
  {},
  {
    caseName: text,
    perFileSize: number,
    perVideoFileSize: number,
    totalFileSize: number,
    totalVideoFileSize: number,
    selfCreateSiteCount: number,
    /** how many resources there may be among the user's documents, and in one course */
    documentFileCount: number,
    perSiteFileCount: number,
  },
);
export type FileCapacity = Read<typeof FileCapacity>;

export const ofUser = {
  /** known by this id to the account service */
  userId: text,
  realname: text,
  nickname: text,
  avatar: text,
  /** the name by which the user signs in at school */
  username: text,
  mobile: text,
  email: text,
  schools: list(SchoolMembership),
  fileCapacity: FileCapacity,
  /** a student at every school, teacher at none */
  isRealStudent: flag,
  manageSpaces: list(Space),
};
/** The signed-in user, known by this id in courses. Right after a sign-in only the first fields are there. */
export const User = record({ id: text }, ofUser);
export type User = Read<typeof User>;
/** What the account service adds to it. */
export const Account = record({}, ofUser);

/** What a sign-in answers, with the user's own fields beside the tokens. */
export interface LoginResult extends User {
  access_token: string;
  refresh_token: string;
  authorId: string;
  /** a phone number is bound */
  phoneStatus?: boolean;
  weakPass?: boolean;
  passwordExpiredStatus?: boolean;
  /** there are more spaces than the teaching one */
  need_select_space: boolean;
}

/** The last sign-in form, so that the same screen can fill itself in again. */
export const RememberedLogin = record(
  { type: oneOf('orvia', 'idCard', 'idAuth'), username: text, password: text, checked: flag },
  { schoolCertify: text },
);
export type RememberedLogin = Read<typeof RememberedLogin>;

/** The user's account with the resource service. */
export const AuthStore = record(
  {},
  {
    user: record(
      {},
      {
        /** the digest of the reading password; none when the user has set none */
        node_key: orNull(text),
      },
    ),
    profile: record({}, { preferences: record({}, { notebook: record({}, {}) }) }),
  },
);
export type AuthStore = Read<typeof AuthStore>;

export const ofMember = {
  nickname: text,
  role: number,
  group_id: text,
  class_id: text,
  /** added from the list of classes */
  class_name: text,
  student_number: text,
  online: number,
  online_status: text,
  /** -1 may speak, anything else is muted */
  ban: number,
  last_join_time: time,
  mobile: text,
  email: text,
};
/** Somebody in a course. */
export const Member = record({ user_id: text }, ofMember);
export type Member = Read<typeof Member>;

/** Somebody's wish to join a course, as the message that tells of it. */
export const Application = record(
  {
    id: text,
    body: record(
      {
        msgId: text,
        msgBody: record(
          { operator: record({ id: text }, { nickname: text, role: number }) },
          { content: record({}, { class_id: text, class_name: text }) },
        ),
      },
      {},
    ),
  },
  {
    fromAccount: text,
    createdAt: time,
    /** the first one counts: 2 agreed, 3 refused, else open */
    msgStatus: list(record({}, { status: number })),
  },
);
export type Application = Read<typeof Application>;

/** An account found by name, and what it is in the course already. */
export const FoundAccount = record(
  {
    user_info: record({ authorId: text }, { nickname: text, realname: text, schoolName: text, loginName: text }),
  },
  {
    /** `status` 2: a member */
    member: record({}, { status: number, role: number }),
  },
);
export type FoundAccount = Read<typeof FoundAccount>;
