/** A person as the school knows them. */
export type Account = {
  /** id of the account; `authorId` is the one that courses know */
  id: string;
  authorId: string;
  phone?: string;
  email?: string;
  /** account at the school; people of no school have none */
  loginName?: string;
  password: string;
  nickname: string;
  realname: string;
  avatar: string;
  weakPass: boolean;
  passwordExpired: boolean;
  /** JS004 teacher, JS005 student, JS007 supervisor, JS008 reviewer */
  departments: { roleCode: string; departmentName: string; domainName: string }[];
  /** offices at the school, whose spaces only the web has */
  management: { roleLevel: number; roleCode: string; roleName: string; roleDomainScopeName: string }[];
  /** how much the person may keep; people of no school have no level */
  capacity?: {
    caseName: string;
    /** in megabytes, like the next three */
    perFileSize: number;
    perVideoFileSize: number;
    totalFileSize: number;
    totalVideoFileSize: number;
    selfCreateSiteCount: number;
    documentFileCount: number;
    perSiteFileCount: number;
  };
  /** digest of the password that guards documents; empty without one */
  node_key: string;
  /** file of the picture that the person used before the present one */
  latestAvatar?: string;
  /** when the school last sent a new password for documents */
  readingReset?: number;
};

const ROLES = {
  teacher: { roleCode: 'JS004', departmentName: '数学与统计学院', domainName: '理学' },
  student: { roleCode: 'JS005', departmentName: '数学与统计学院', domainName: '理学' },
  supervisor: { roleCode: 'JS007', departmentName: '教学质量中心', domainName: '理学' },
  reviewer: { roleCode: 'JS008', departmentName: '教学质量中心', domainName: '工学' },
};

/** What somebody is in a department, by the code of the role. */
export const roleAtSchool = (code: string) => Object.values(ROLES).filter(({ roleCode }) => roleCode === code);

type Seed = Partial<Account> & Pick<Account, 'nickname' | 'realname'> & { roles?: (keyof typeof ROLES)[] };

const people: Record<string, Seed> = {
  t001: { phone: '13800000001', nickname: '王老师', realname: '王建国', roles: ['teacher'], email: 'wang@demo.edu' },
  a001: { phone: '13800000002', nickname: '李助教', realname: '李思', roles: ['teacher'] },
  m001: {
    phone: '13800000003',
    nickname: '钱主任',
    realname: '钱学文',
    roles: ['teacher', 'supervisor', 'reviewer'],
    management: [{ roleLevel: 2, roleCode: 'JWGLY001', roleName: '教务管理员', roleDomainScopeName: '理学' }],
  },
  s001: { phone: '13800000011', nickname: '陈小明', realname: '陈小明', roles: ['student'] },
  s002: { phone: '13800000012', nickname: '林小红', realname: '林小红', roles: ['student'] },
  d001: { phone: '13800000021', nickname: '周督导', realname: '周正', roles: ['supervisor'] },
  r001: { phone: '13800000031', nickname: '吴专家', realname: '吴敏', roles: ['reviewer'] },
  free: { phone: '13800000041', nickname: '赵同学', realname: '赵一', loginName: undefined, capacity: undefined },
  t002: {
    nickname: '孙老师',
    realname: '孙立',
    roles: ['teacher'],
    password: 'abc123',
    weakPass: true,
    passwordExpired: true,
  },
};

/** An account with defaults for all other fields. */
export const newAccount = (index: number, { roles = [], ...known }: Seed): Account => ({
  id: String(9001 + index),
  authorId: String(1001 + index),
  password: 'Orvia2026',
  avatar: '',
  weakPass: false,
  passwordExpired: false,
  departments: roles.map((role) => ROLES[role]),
  management: [],
  node_key: '',
  ...known,
});

export const STANDARD = {
  caseName: '标准版',
  perFileSize: 200,
  perVideoFileSize: 1536,
  totalFileSize: 10240,
  totalVideoFileSize: 20480,
  selfCreateSiteCount: 20,
  documentFileCount: 2000,
  perSiteFileCount: 2000,
};

export const seedAccounts = () =>
  Object.entries(people).map(([loginName, known], index) =>
    newAccount(index, { loginName, capacity: STANDARD, ...known }),
  );

/** The demo accounts to sign in with, and who they are. */
export function demoAccounts() {
  const called: Record<string, string> = { JS004: 'teacher', JS005: 'student', JS007: 'supervisor', JS008: 'reviewer' };
  const line = (phone = '-', loginName = '-', password = '', who = '') =>
    `  ${phone.padEnd(12)} ${loginName.padEnd(15)} ${password.padEnd(10)} ${who}`;
  const people = seedAccounts().map(({ phone, loginName, password, nickname, departments }) => {
    const roles = departments.map(({ roleCode }) => called[roleCode]).join(', ') || 'no school';
    return line(phone, loginName, password, `${nickname}, ${roles}`);
  });
  return ['Choose "示范大学" and sign in as:', line('Phone', 'School account', 'Password', 'Who'), ...people].join(
    '\n',
  );
}
