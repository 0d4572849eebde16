import { BY_TEACHER, getGroupTimeState, hasEnded, LOCKED, MOOC } from './courses';
import { compare } from './order';
import type { Course, CourseCounts } from './records';
import { CREATOR } from './roles';

/* Which lists there are */

/** How many courses the user studies (s) or teaches (t): running, upcoming, over. */
export const countsOf = (counts: CourseCounts, kind: 's' | 't') =>
  ([1, 2, 3] as const).map((flag) => counts[`${kind}${flag}`] ?? 0);
export const totalOf = (counts: CourseCounts, kind: 's' | 't') =>
  countsOf(counts, kind).reduce((total, count) => total + count, 0);

export const Section = { teach: 0, study: 1, visit: 2, collect: 3 } as const;
export type SectionEntry = { key: (typeof Section)[keyof typeof Section]; title: string };

const teach: SectionEntry = { key: Section.teach, title: '我教的课' };
const study: SectionEntry = { key: Section.study, title: '我学的课' };
const others: SectionEntry[] = [
  { key: Section.collect, title: '收藏的课' },
  { key: Section.visit, title: '访问的课' },
];

/** The user's course lists, most important first. None is hidden until the counts have loaded. */
export function getSectionJumpHeader(isRealStudent: boolean, counts?: CourseCounts): [SectionEntry, ...SectionEntry[]] {
  if (counts && !totalOf(counts, 't')) return [study, ...others];
  return isRealStudent ? [study, teach, ...others] : [teach, study, ...others];
}

const listTitles = new Map([
  ['teach', '我教的课'],
  ['study', '我学的课'],
  ['visit', '我访问的课'],
  ['collect', '我收藏的课'],
]);
/** The title of a course list on a page of its own. */
export const getCourseListTitleByType = (type: string) => listTitles.get(type);

/* What a list shows */

/** The schools of some courses, in the order in which they come up. */
export const schoolsOf = (courses: Course[]) => [
  ...new Set(courses.flatMap(({ school_name }) => (school_name?.trim() ? [school_name] : []))),
];

export interface CourseFilter {
  /** one of `TimeState` */
  state: number;
  school?: string;
  domain?: string;
  term?: string;
}

const NOT_SET = '\uffff';
/** Latest start first; courses without one come before all others. */
const byStart = ({ start_time: a }: Course, { start_time: b }: Course) => compare(b || NOT_SET, a || NOT_SET);

export function filterGroups(courses: Course[], { state, school, domain, term }: CourseFilter, now: number) {
  return courses
    .filter(
      (course) =>
        (!school || course.school_name === school) &&
        (!domain || course.domain_name === domain) &&
        (!term || course.term_name === term) &&
        getGroupTimeState(course, now) === state,
    )
    .sort(byStart);
}

export const searchCourses = (courses: Course[], text: string) =>
  text.trim() ? courses.filter(({ name }) => name?.includes(text)) : [];

/* Permissions */

/** Only its creator can delete a course, unless the school opened it; everybody else can only leave. */
export const mayDelete = ({ role, origin_type }: Course) => role === CREATOR && origin_type === BY_TEACHER;

const leaveProblems: [applies: (course: Course, now: number) => boolean, reason: string][] = [
  [hasEnded, '本课程已结束，暂不支持退出课程'],
  [({ lock }) => lock === LOCKED, '本课程已锁定，暂不支持退出课程'],
  [
    ({ role, origin_type = '' }) => role === CREATOR && ['0', '1'].includes(origin_type),
    '该课程为教务中心开课，不允许删除',
  ],
  [({ role, course_property }) => role === CREATOR && course_property === MOOC, '不可以删除mooc课程'],
];
/** Why the user can't leave or delete a course; undefined if they can. */
export const leaveProblem = (course: Course, now: number) =>
  leaveProblems.find(([applies]) => applies(course, now))?.[1];
