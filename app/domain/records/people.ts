import { flag, list, number, oneOf, orNull, type Read, record, text, time } from '../read';

/** A role in a course; the values are in `domain/roles.ts`. */
export type Role = number;

export const SchoolMembership = record({}, { schoolId: text, schoolInfo: record({}, { id: text, schoolName: text }) });
export type SchoolMembership = Read<typeof SchoolMembership>;

/** A workspace of the user, such as teaching or supervision. */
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

/** The user's quotas; sizes in megabytes. */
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

export const userFields = {
  /** the id at the account service */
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
/** The signed-in user; `id` is the one that courses use. Right after a sign-in only the first fields are set. */
export const User = record({ id: text }, userFields);
export type User = Read<typeof User>;
/** The fields that the account service adds. */
export const Account = record({}, userFields);

/** The response to a sign-in: the user's own fields, and the tokens. */
export interface LoginResult extends User {
  access_token: string;
  refresh_token: string;
  authorId: string;
  /** a phone number is bound */
  phoneStatus?: boolean;
  weakPass?: boolean;
  passwordExpiredStatus?: boolean;
  /** the user has more workspaces than the teaching one */
  need_select_space: boolean;
}

/** The last sign-in form, to prefill the next one. */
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

export const memberFields = {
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
/** A member of a course. */
export const Member = record({ user_id: text }, memberFields);
export type Member = Read<typeof Member>;

/** An application to join a course, in the form of a message. */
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

/** An account that was found by name, and its role in the course if it is a member already. */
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
