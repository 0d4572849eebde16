import type { Cover } from '../covers';
import { terms } from './schools';

/** A course, its people and its classes as the school keeps them. */
export type Course = {
  id: string;
  site_id: string;
  name: string;
  key: string;
  creator: string;
  created_at: string;
  start_time: string;
  end_time: string;
  public_type: '1' | '2' | '3' | '4';
  join_type: number;
  /** 2 opened by a teacher, 1 by the academic office */
  origin_type: string;
  /** 1 ordinary, 2 MOOC */
  course_property: string;
  filed: number;
  /** 2 nobody may join, delete it or change the own name in it */
  lock: number;
  school_id: string;
  term_code: string;
  domain_code: string;
  cover_img: string;
  /** one that the school draws, where the course has no picture of its own */
  cover?: Cover;
  department_name: string;
  custom_info: string;
  description: string;
  visit_number: number;
  /** students see new resources at once */
  is_resource_auto_public: boolean;
};
export type Member = {
  group_id: string;
  user_id: string;
  /** 1 student, 2 assistant, 3 creator, 4 teacher */
  role: number;
  class_id?: string;
  /** what the course calls somebody, where that is not the name of the account */
  nickname?: string;
  /** of somebody without an account */
  student_number?: string;
  /** 1 muted, -1 may speak */
  ban?: number;
  /** for those who came later than the course */
  last_join_time?: string;
};
type TeachingClass = { class_id: string; group_id: string; class_name: string };

const DAY_MS = 24 * 60 * 60 * 1000;
/** A time some days from now, as the school's services write times. */
export const daysFromNow = (days: number) => {
  const time = new Date(Date.now() + days * DAY_MS);
  return new Date(time.getTime() - time.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ');
};

type Seed = Partial<Course> & Pick<Course, 'name'> & { from: number; to: number };
const seeds: Record<string, Seed> = {
  math: { name: '高等数学', from: -40, to: 80, custom_info: '高数', cover: 'curve' },
  physics: { name: '大学物理', from: -200, to: -20, term_code: terms()[1]?.termCode, cover: 'atom' },
  data: { name: '数据结构', from: 30, to: 150 },
  mooc: { name: '人工智能导论', from: -30, to: 60, course_property: '2', public_type: '4', cover: 'code' },
  algebra: { name: '线性代数', from: -30, to: 60, public_type: '1' },
  english: {
    name: '大学英语',
    from: -30,
    to: 60,
    origin_type: '1',
    cover: 'globe',
    school_id: '3',
    department_name: '外国语学院',
  },
  discrete: { name: '离散数学', from: -300, to: -120, filed: 1, term_code: terms()[1]?.termCode },
  elective: { name: '公共选修', from: -30, to: 60 },
  art: { name: '西方艺术史', from: -30, to: 60, public_type: '4', creator: 'other', cover: 'palette' },
};

/** A course with defaults for all other fields. */
export const newCourse = (course: Partial<Course> & Pick<Course, 'id' | 'key' | 'name' | 'creator'>): Course => ({
  site_id: `site-${course.id}`,
  created_at: daysFromNow(0),
  start_time: daysFromNow(0),
  end_time: daysFromNow(300),
  public_type: '3',
  join_type: 1,
  origin_type: '2',
  course_property: '1',
  filed: 0,
  lock: 1,
  school_id: '1',
  term_code: terms()[0]?.termCode ?? '',
  domain_code: 'BK',
  cover_img: '',
  department_name: '',
  custom_info: '',
  description: '',
  visit_number: 0,
  is_resource_auto_public: false,
  ...course,
});

const seedCourses = () =>
  Object.entries(seeds).map(([id, { from, to, ...course }], index) =>
    newCourse({
      id,
      key: String(100001 + index),
      creator: '1001',
      created_at: daysFromNow(from - 5),
      start_time: daysFromNow(from),
      end_time: daysFromNow(to),
      department_name: '数学与统计学院',
      ...course,
    }),
  );

const surnames = Array.from('赵钱孙李周吴郑冯陈褚卫蒋沈韩');
const givenNames = ['一鸣', '思远', '雨桐'];
/** They fill two classes of the MOOC course, so that its members come in pages. */
export const moocCrowd = (): Member[] =>
  givenNames.flatMap((given, row) =>
    surnames.map((surname, place) => ({
      group_id: 'mooc',
      user_id: `mooc-crowd-${row * surnames.length + place + 1}`,
      nickname: surname + given,
      student_number: String(2026010101 + row * surnames.length + place),
      role: 1,
      class_id: row ? 'mooc-2' : 'mooc-1',
    })),
  );

const seedMembers = (): Member[] => [
  ...['math', 'physics', 'data', 'mooc', 'algebra', 'english', 'discrete', 'elective'].map((group_id) => ({
    group_id,
    user_id: '1001',
    role: 3,
  })),
  { group_id: 'math', user_id: '1002', role: 2 },
  ...['math', 'physics', 'data', 'mooc'].flatMap((group_id) =>
    ['1004', '1005'].map((user_id) => ({ group_id, user_id, role: 1, class_id: `${group_id}-1` })),
  ),
  ...moocCrowd(),
  // One class that is exactly as large as a class may be for some functions, and one that is larger.
  ...Array.from({ length: 1001 }, (_, index) => ({
    group_id: 'elective',
    user_id: `crowd-${index + 1}`,
    role: 1,
    class_id: index < 500 ? 'elective-1' : 'elective-2',
  })),
];

const seedClasses = (): TeachingClass[] => [
  ...['math', 'physics', 'data', 'mooc', 'algebra', 'english', 'discrete', 'art'].map((group_id) => ({
    class_id: `${group_id}-1`,
    group_id,
    class_name: '一班',
  })),
  { class_id: 'math-2', group_id: 'math', class_name: '二班' },
  { class_id: 'mooc-2', group_id: 'mooc', class_name: '二班' },
  { class_id: 'mooc-3', group_id: 'mooc', class_name: '三班' },
  { class_id: 'algebra-2', group_id: 'algebra', class_name: '二班' },
  { class_id: 'elective-1', group_id: 'elective', class_name: '一班' },
  { class_id: 'elective-2', group_id: 'elective', class_name: '二班' },
];

export const seedCourseRecords = () => ({ courses: seedCourses(), members: seedMembers(), classes: seedClasses() });
