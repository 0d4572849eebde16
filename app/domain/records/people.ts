/** What somebody is in a course; `domain/roles` names them. */
export type Role = number;

/** The signed-in user. Right after a sign-in only the first fields are there. */
export interface User {
  /** known by this id in courses */
  id: string;
  /** known by this id to the account service */
  userId: string;
  realname: string;
  nickname: string;
  avatar: string;
  mobile?: string;
  email?: string;
  schools?: SchoolMembership[];
  /** the user's level; sizes in megabytes */
  fileCapacity?: {
    caseName?: string;
    perFileSize?: number;
    totalFileSize?: number;
    totalVideoFileSize?: number;
    selfCreateSiteCount?: number;
  };
  /** a student at every school, teacher at none */
  isRealStudent?: boolean;
  manageSpaces?: Space[];
}

export interface SchoolMembership {
  schoolId?: string;
  schoolInfo?: { id?: string; schoolName?: string };
}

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
export interface RememberedLogin {
  type: 'orvia' | 'idCard' | 'idAuth';
  username: string;
  password: string;
  checked: boolean;
  schoolCertify?: string;
}

/** One of the places a user may work in, such as teaching or supervision. */
export interface Space {
  type: 'teaching' | 'manager' | 'supervision' | 'review';
  title: string;
  role?: string;
  sort?: number;
  schoolId?: string;
  schoolName?: string;
  departmentName?: string;
  domainName?: string;
  roleSpace?: string;
}

/** The user's account with the resource service. */
export interface AuthStore {
  /** `node_key` is the digest of the reading password; none when the user has set none */
  user?: { node_key?: string | null };
  profile?: { preferences?: { notebook?: Record<string, unknown> } };
}

/** Somebody in a course. */
export interface Member {
  user_id: string;
  nickname: string;
  role: Role;
  group_id?: string;
  class_id?: string;
  /** added from the list of classes */
  class_name?: string;
  student_number?: string;
  online?: number;
  online_status?: string;
  /** -1 may speak, anything else is muted */
  ban?: number;
  last_join_time?: string;
  mobile?: string;
  email?: string;
}

/** Somebody's wish to join a course, as the message that tells of it. */
export interface Application {
  id: string;
  fromAccount: string;
  createdAt: string;
  /** the first one counts: 2 agreed, 3 refused, else open */
  msgStatus?: { status: number }[];
  body: {
    msgId: string;
    msgBody: {
      operator: { id: string; nickname: string; role: Role };
      content?: { class_id?: string; class_name?: string };
    };
  };
}
