import { daysFromNow } from './courses';

export type Announcement = {
  id: string;
  group_id: string;
  content: string;
  created_at: string;
};

/** A chapter of what the course says about itself; position 0 heads them. */
export type Outline = { id: string; group_id: string; title: string; sort_position: number; content: string };

/** What the people of a course may use of it. */
type CourseSettings = {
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

export const announced = {
  welcome: '欢迎来到高等数学课程，请先阅读课程大纲。',
  homework: '第一次作业已经发布，请在两周内完成。',
};
const seedAnnouncements = (): Announcement[] => [
  {
    id: 'announcement-1',
    group_id: 'math',
    content: announced.welcome,
    created_at: daysFromNow(-39),
  },
  {
    id: 'announcement-2',
    group_id: 'math',
    content: announced.homework,
    created_at: daysFromNow(-2),
  },
];

/** A teacher and a student have looked around among the courses of others. */
const foundBefore = (courses: number) =>
  ['1001', '1004'].flatMap((user_id) =>
    Array.from({ length: courses }, (_, place) => ({ group_id: `open-${place + 1}`, user_id })),
  );

export const seedCourseNews = (courses: { id: string }[]) => ({
  announcements: seedAnnouncements(),
  outlines: courses.flatMap(({ id }) => newOutlines(id, id === 'math' ? mathOutlines : [])),
  courseSettings: courses.map(({ id }) => newSettings(id)),
  /** who looked at which course, latest first */
  visits: foundBefore(14),
  collected: foundBefore(3),
  /** tokens that let people look around in a course that is not theirs */
  visitors: new Map<string, { group_id: string; user_id: string }>(),
  limits: { group_member_number: 2000, mooc_group_member_number: 2000, ta_node_resource_number: 50 },
});
