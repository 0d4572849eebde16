import { daysFromNow } from './courses';

/**
 * Something that the school tells about a course. The course's feed shows it, and some wait for an answer: 10004 invites
 * somebody into a course, 10005 asks to be let in.
 */
export type CourseEvent = {
  id: string;
  createdAt: string;
  fromAccount: string;
  /** 0 open, 2 agreed, 3 refused */
  msgStatus: { status: number }[];
  body: {
    msgId: string;
    msgCode: number;
    msgBody: {
      operator: { id: string; nickname: string; role: number };
      group: { id: string; name: string; cover_img: string };
      content: Record<string, unknown>;
    };
  };
};

export type Announcement = {
  id: string;
  group_id: string;
  content: string;
  created_at: string;
  read_by: string[];
};

/** A chapter of what the course says about itself; position 0 heads them. */
export type Outline = { id: string; group_id: string; title: string; sort_position: number; content: string };

/** What the people of a course may use of it. */
export type CourseSettings = {
  group_id: string;
  /** parts that students may still open after the end, from 1 (content) to 7 (overview) */
  can_watch_module: number[];
  /** 4 recommends resources, 5 warns students, 6 warns teachers; status 2 is on */
  applications: { application_type: number; status: number }[];
  /** codes of the assistants that students may use */
  assistants: string[];
};

export const newSettings = (group_id: string): CourseSettings => ({
  group_id,
  can_watch_module: [1, 7],
  applications: [],
  assistants: ['GN001', 'GN002'],
});

const CHAPTERS = ['课程大纲', '教学目标', '教学安排', '考核方式'];
export const newOutlines = (group_id: string, texts: string[] = []): Outline[] =>
  CHAPTERS.map((title, sort_position) => ({
    id: `${group_id}-outline-${sort_position}`,
    group_id,
    title,
    sort_position,
    content: texts[sort_position] ?? '',
  }));

const mathOutlines = [
  '函数、极限、导数与积分，每周四学时。',
  '能用极限的语言说明连续与可导，会求常见函数的导数和积分。',
  '第一章五周，第二章五周，第三章六周。',
  '平时作业 30%，课堂测验 20%，期末考试 50%。',
];

const seedAnnouncements = (): Announcement[] => [
  {
    id: 'announcement-1',
    group_id: 'math',
    content: '欢迎来到高等数学课程，请先阅读课程大纲。',
    created_at: daysFromNow(-39),
    read_by: ['1004', '1005'],
  },
  {
    id: 'announcement-2',
    group_id: 'math',
    content: '第一次作业已经发布，请在两周内完成。',
    created_at: daysFromNow(-2),
    read_by: [],
  },
];

/** Ids grow with time, so that a list can go on after the last one shown. */
export const newEvent = (
  place: number,
  msgCode: number,
  msgBody: CourseEvent['body']['msgBody'],
  createdAt = daysFromNow(0),
): CourseEvent => ({
  id: String(100_001 + place),
  createdAt,
  fromAccount: msgBody.operator.id,
  msgStatus: [{ status: 0 }],
  body: { msgId: `message-${place + 1}`, msgCode, msgBody },
});

const math = { id: 'math', name: '高等数学', cover_img: '' };
const student = { class_id: 'math-1', class_name: '一班' };
type Known = [days: number, code: number, id: string, nickname: string, role: number, content: Record<string, unknown>];
const known: Known[] = [
  [-39, 20004, '1004', '陈小明', 1, student],
  [-38, 20004, '1005', '林小红', 1, student],
  [-38, 20007, '1001', '王老师', 3, { user_id: '1002', nickname: '李助教', new_role: 2 }],
  [-1, 10005, '1008', '赵同学', 1, student],
  [-1, 10005, '1009', '孙老师', 4, student],
];
const seedEvents = () =>
  known.map(([days, code, id, nickname, role, content], place) =>
    newEvent(place, code, { operator: { id, nickname, role }, group: math, content }, daysFromNow(days)),
  );

/** A teacher and a student have looked around among the courses of others. */
const foundBefore = (courses: number) =>
  ['1001', '1004'].flatMap((user_id) =>
    Array.from({ length: courses }, (_, place) => ({ group_id: `open-${place + 1}`, user_id })),
  );

export const seedCourseNews = (courses: { id: string }[]) => ({
  events: seedEvents(),
  announcements: seedAnnouncements(),
  outlines: courses.flatMap(({ id }) => newOutlines(id, id === 'math' ? mathOutlines : [])),
  courseSettings: courses.map(({ id }) => newSettings(id)),
  /** who looked at which course, latest first */
  visits: foundBefore(14),
  collected: foundBefore(3),
  /** tokens that let people look around in a course that is not theirs */
  visitors: new Map<string, { group_id: string; user_id: string }>(),
  limits: { group_member_number: 2000, mooc_group_member_number: 2000 },
});
