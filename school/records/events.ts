/*
 * Produces the events that the demo school has behind it when it opens. Short seeds, listed oldest
 * first, say who did what, when and in which course; `seedEvents` looks up the acting account,
 * fills in the defaults and has `newEvent` build the full record. The place of a seed in the list
 * becomes the event's id, so the order of the list is also the order of the ids. Who receives an
 * event isn't settled here: `kind` and `unread` are handed on beside it.
 */
import { EVENT } from '../eventCodes';
import { type Account, seedAccounts } from './accounts';
import { announced } from './courseNews';
import { daysFromNow } from './courses';
import { schoolOf } from './schools';

/**
 * An event. A course's feed shows what happened in the course, and some events ask for an answer, such as an invitation
 * or an application.
 */
export type SchoolEvent = {
  /**
   * A number as a string. Two events made with the same place would share it.
   */
  id: string;
  /** the course where it happened; empty between two people */
  group_id: string;
  createdAt: string;
  /**
   * Taken from `operator.id` by `newEvent`, so the sender and the operator are the same account.
   */
  fromAccount: string;
  /** 0 open, 2 agreed, 3 refused */
  msgStatus: { status: number }[];
  /**
   * `msgCode` is one of the codes in `EVENT` and decides which keys `msgBody.content` has.
   */
  body: { msgId: string; msgCode: number; msgBody: EventBody };
};
/**
 * Who did it, where, and the details. Events between two people have neither `group` nor
 * `subgroup`.
 */
type EventBody = {
  operator: { id: string; nickname: string; role: number; school_name: string };
  /** what happened in a sub-group names that instead */
  group?: { id: string; name: string; cover_img: string };
  subgroup?: { id: string; group_id: string; schemas_id: string; name: string };
  /**
   * Left open because the keys differ from code to code: a published task has `node_id`, `name`
   * and `task_type`, a friend request only `user_id`.
   */
  content: Record<string, unknown>;
};

/** The kinds of messages, as their paths call them. */
export type Kind = 'task_notice' | 'announcement' | 'todo' | 'system' | 'personal';
/** Somebody's own copy of an event. */
export type Message = { user_id: string; kind: Kind; event: SchoolEvent; isRead: boolean };

/**
 * What a caller of `newEvent` has to supply. The rest follows from it: the sender is the operator,
 * the status starts at 0, and without `createdAt` the event happens now. Place 2, for example,
 * gives the id "100003" and the `msgId` "message-3".
 */
type What = Pick<SchoolEvent, 'group_id'> & { msgCode: number; msgBody: EventBody; createdAt?: string };
/** Ids grow with time, so that a list can go on after the last one shown. */
export const newEvent = (place: number, { group_id, msgCode, msgBody, createdAt }: What): SchoolEvent => ({
  id: String(100_001 + place),
  group_id,
  createdAt: createdAt ?? daysFromNow(0),
  fromAccount: msgBody.operator.id,
  msgStatus: [{ status: 0 }],
  body: { msgId: `message-${place + 1}`, msgCode, msgBody },
});

/**
 * Describes an account as the one who acts. The id is the account's `authorId`, not its own `id`.
 * The role is passed in because the same person acts in different ones: 1003 has role 4 in most
 * seeds and the default 3 in others. An account without departments gets an empty school name; the
 * `||` turns both the 0 of an empty list and an unknown school into ''.
 */
export const operatorOf = ({ authorId: id, departments }: Account, nickname: string, role: number) => ({
  id,
  nickname,
  role,
  school_name: (departments.length && schoolOf('1')?.schoolName) || '',
});

/**
 * One event in short form. `seedEvents` fills in what is left out: role 3, the course `math` and
 * nobody in `unread`.
 */
type Seed = {
  /**
   * Counted from now, so the past is negative.
   */
  days: number;
  code: number;
  /**
   * The `authorId` of a seeded account.
   */
  by: string;
  role?: number;
  /**
   * Being a key of `courses`, a misspelt course fails to compile.
   */
  course?: keyof typeof courses;
  content: Record<string, unknown>;
  /** only where the code doesn't determine it */
  kind?: Kind;
  /** who has the message still to read; to-dos wait for an answer instead */
  unread?: string[];
};
/**
 * The keys serve as group ids and the values as the names shown in the events. A course that no
 * longer exists has to stay here as long as a seed mentions it, since its name is looked up
 * nowhere else.
 */
const courses = {
  math: '高等数学',
  physics: '大学物理',
  algebra: '线性代数',
  data: '数据结构',
  english: '大学英语',
  /** was deleted since */
  gone: '戏剧鉴赏',
};
const firstClass = { class_id: 'math-1', class_name: '一班' };
/**
 * The application is dated 61 days back, one day before the answers that carry it.
 */
const admitted = (user_id: string) => ({
  user_id,
  check_status: 1,
  apply_time: daysFromNow(-61),
  school_name: '示范大学',
});
/**
 * `task_type` has a numbering of its own, apart from the `type` of a resource: `math-film` is 1
 * here but 9 in the course's tree.
 */
const task = (node_id: string, name: string, task_type: number) => ({ node_id, name, task_type });

/** These tasks no longer exist, only the messages about them. */
const physicsTasks: Seed[] = [
  { days: -50, code: EVENT.taskPublished, by: '1001', course: 'physics', content: task('physics-lab', '单摆实验', 2) },
  { days: -49, code: EVENT.taskChanged, by: '1001', course: 'physics', content: task('physics-lab', '单摆实验', 2) },
  ...['1004', '1005'].map((user_id) => ({
    days: -45,
    code: EVENT.answersReturned,
    by: '1001',
    course: 'physics' as const,
    content: { node_id: 'physics-lab', node_name: '单摆实验', user_id },
  })),
  { days: -44, code: EVENT.taskRevoked, by: '1001', course: 'physics', content: task('physics-lab', '单摆实验', 2) },
];

/** Answers to what the teacher has asked for. */
const answers = (): Seed[] => [
  {
    days: -12,
    code: EVENT.cloneAnswered,
    by: '1003',
    role: 4,
    course: 'english',
    content: { user_id: '1001', verify: 1, fromGroup: { id: 'english', name: courses.english }, verifier: {} },
  },
  {
    days: -11,
    code: EVENT.mergeAnswered,
    by: '1003',
    role: 4,
    course: 'english',
    content: { user_id: '1001', apply_status: 2, be_merge_site_name: courses.english },
  },
  {
    days: -10,
    code: EVENT.reviewAnswered,
    by: '1003',
    role: 4,
    course: 'algebra',
    content: { user_id: '1001', apply_status: '2', be_review_site_name: courses.algebra, level: '校级' },
  },
  {
    days: -9,
    code: EVENT.peerMarkingFailed,
    by: '1003',
    role: 4,
    course: 'algebra',
    content: { node_id: 'algebra-review', node_name: '矩阵互评' },
  },
];

/** What happened before the school opens, oldest first. */
const seeds = (): Seed[] => [
  { days: -60, code: EVENT.schoolAnswered, by: '1003', kind: 'system', content: admitted('1001') },
  { days: -60, code: EVENT.schoolAnswered, by: '1003', kind: 'system', content: admitted('1004'), unread: ['1004'] },
  ...physicsTasks,
  { days: -39, code: EVENT.memberJoined, by: '1004', role: 1, content: firstClass },
  {
    days: -39,
    code: EVENT.applicationAnswered,
    by: '1001',
    content: { ...firstClass, user_id: '1004', verify: 1, is_refuse: false },
    unread: ['1004'],
  },
  {
    days: -39,
    code: EVENT.announcement,
    by: '1001',
    content: { id: 'announcement-1', data: announced.welcome },
  },
  { days: -38, code: EVENT.memberJoined, by: '1005', role: 1, content: firstClass },
  { days: -38, code: EVENT.roleChanged, by: '1001', content: { id: '1002', nickname: '李助教', new_role: 2 } },
  ...answers(),
  { days: -5, code: EVENT.taskPublished, by: '1001', content: task('math-film', '导数的几何意义.mp4', 1) },
  { days: -4, code: EVENT.taskPublished, by: '1001', content: task('math-project', '小组项目', 2), unread: ['1004'] },
  {
    days: -3,
    code: EVENT.taskPublished,
    by: '1002',
    role: 2,
    content: task('math-debate', '无穷大是数吗？', 6),
    unread: ['1001'],
  },
  {
    days: -2,
    code: EVENT.taskPublished,
    by: '1001',
    content: task('math-homework', '第一次作业', 2),
    unread: ['1004'],
  },
  {
    days: -2,
    code: EVENT.announcement,
    by: '1002',
    role: 2,
    content: { id: 'announcement-2', data: announced.homework },
    unread: ['1001', '1004', '1005'],
  },
  {
    days: -2,
    code: EVENT.feedbackAnswered,
    by: '1003',
    content: { user_id: '1001', feedback_title: '投屏没有声音', reply_content: '已经修复，请更新后再试' },
    unread: ['1001'],
  },
  {
    days: -1,
    code: EVENT.cloneRequest,
    by: '1003',
    role: 4,
    course: 'physics',
    content: {
      user_id: '1001',
      applayId: 'clone-1',
      applayer: { nickname: '钱主任', schoolShortName: '示范大学', avatar: 'cloud/file/avatar/1003' },
      fromGroup: { id: 'physics', name: courses.physics },
      applayParams: { is_clone_res: 1, is_clone_setting: 1, is_clone_grade: 0, isAppend: 1 },
    },
  },
  { days: -1, code: EVENT.application, by: '1008', role: 1, content: firstClass },
  { days: -1, code: EVENT.application, by: '1009', role: 4, content: firstClass },
  {
    days: -1,
    code: EVENT.mergeRequest,
    by: '1003',
    role: 4,
    course: 'data',
    content: {
      user_id: '1001',
      merge_site_id: 'site-open-2',
      be_merge_site_id: 'site-data',
      be_merge_site_name: courses.data,
    },
  },
  {
    days: -1,
    code: EVENT.invitation,
    by: '1003',
    role: 4,
    course: 'gone',
    content: { user_id: '1004', be_join_role: 1 },
  },
  { days: -1, code: EVENT.invitation, by: '1001', course: 'algebra', content: { user_id: '1004', be_join_role: 1 } },
  {
    days: -1,
    code: EVENT.appraisalPublished,
    by: '1001',
    content: { user_id: '1004', activity_id: 'appraise-homework', activity_name: '第一次作业互评' },
    unread: ['1004'],
  },
  { days: -1, code: EVENT.friendRequest, by: '1005', role: 1, content: { user_id: '1004' } },
  { days: -1, code: EVENT.friendRequest, by: '1003', role: 4, content: { user_id: '1001' } },
];

/**
 * Events with these codes belong to no course. The list is needed because a seed without a course
 * falls back to `math`, so a friend request would otherwise show up there. The type is widened to
 * `number[]` so that `includes` accepts the code of any seed.
 */
const BETWEEN_PEOPLE: number[] = [EVENT.friendRequest, EVENT.schoolAnswered, EVENT.feedbackAnswered];
/**
 * Dates are worked out on each call, while ids depend on the position alone. A seed put in the
 * middle therefore shifts the ids of all that follow.
 */
export function seedEvents() {
  const accounts = seedAccounts();
  return seeds().map(({ days, code, by, role = 3, course = 'math', content, kind, unread = [] }, place) => {
    // Every `by` has to match an account. The cast hides a failed search from the compiler, and
    // reading `account.nickname` below would then throw.
    const account = accounts.find(({ authorId }) => authorId === by) as Account;
    // For a seed with `course: 'physics'` this holds the id `physics` and its name from `courses`;
    // for a friend request it stays undefined, and `group_id` below becomes ''.
    const group = BETWEEN_PEOPLE.includes(code) ? undefined : { id: course, name: courses[course], cover_img: '' };
    const event = newEvent(place, {
      group_id: group?.id ?? '',
      msgCode: code,
      msgBody: { operator: operatorOf(account, account.nickname, role), group, content },
      createdAt: daysFromNow(days),
    });
    // `kind` stays undefined unless the seed names one, which means that the code determines it.
    return { event, kind, unread };
  });
}
