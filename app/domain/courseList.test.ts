/*
 * Checks the course lists: which tabs a user sees, how courses are filtered and searched, and
 * whether a course may be deleted or left. The `course` helper fills in the required fields, so
 * each case names only what matters to it. Filtering and leaving depend on the date and take the
 * same fixed `now`.
 */
import { filterGroups, getSectionJumpHeader, leaveProblem, mayDelete, schoolsOf, searchCourses } from './courseList';
import type { Course } from './records';

const course = (fields: Partial<Course>) =>
  ({ id: '1', name: '', key: '', site_id: '', created_at: '', role: 1, ...fields }) as Course;

// A count of 0 removes 我教的课 for a teacher, but counts that are still undefined keep it. A student
// gets it only with courses to teach, and after 我学的课.
test.each([
  ['a student who teaches nothing', true, {}, '我学的课 收藏的课 访问的课'],
  ['a student who teaches', true, { t3: 1 }, '我学的课 我教的课 收藏的课 访问的课'],
  ['a teacher', false, { t1: 2, s1: 9 }, '我教的课 我学的课 收藏的课 访问的课'],
  ['a teacher without courses to teach', false, { t1: 0, s1: 1 }, '我学的课 收藏的课 访问的课'],
  ['a teacher whose counts are loading', false, undefined, '我教的课 我学的课 收藏的课 访问的课'],
])('%s has these lists', (_, isRealStudent, counts, titles) => {
  expect(
    getSectionJumpHeader(isRealStudent, counts)
      .map(({ title }) => title)
      .join(' '),
  ).toBe(titles);
});

const now = Date.parse('2026-03-01T12:00:00');

describe('a list of courses', () => {
  // `old` and `same` start at the same moment and are expected in their input order; `free` has no
  // start and comes first. Only `over` has an end time, which lies before `now`, so it appears
  // under state 2 and not under state 0.
  const courses = [
    course({ name: 'old', school_name: '甲', domain_name: '本科', start_time: '2020-01-01 00:00:00' }),
    course({ name: 'new', school_name: '乙', domain_name: '本科', start_time: '2021-01-01 00:00:00' }),
    course({ name: 'free', domain_name: '研究生' }),
    course({ name: 'same', school_name: '甲', domain_name: '研究生', start_time: '2020-01-01 00:00:00' }),
    course({ name: 'over', school_name: ' ', start_time: '2020-01-01 00:00:00', end_time: '2020-02-01 00:00:00' }),
  ];

  test.each([
    [{ state: 0 }, 'free new old same'],
    [{ state: 2 }, 'over'],
    [{ state: 0, school: '甲' }, 'old same'],
    [{ state: 0, school: '甲', domain: '研究生' }, 'same'],
    [{ state: 0, term: '秋' }, ''],
  ])('filtered by %j', (filter, names) => {
    expect(
      filterGroups(courses, filter, now)
        .map(({ name }) => name)
        .join(' '),
    ).toBe(names);
  });

  test('names each school once', () => {
    // A missing or blank school name gives no entry, so `free` and `over` add nothing.
    expect(schoolsOf(courses)).toEqual(['甲', '乙']);
  });
});

// A blank search finds nothing rather than everything, and case counts: 'a' doesn't match 'A'.
test.each([
  ['学', ['高等数学', '数学分析 A']],
  [' ', []],
  [' A', ['数学分析 A']],
  ['a', []],
])('searching "%s" finds %j', (text, names) => {
  const courses = ['高等数学', '大物', '数学分析 A'].map((name) => course({ name }));
  expect(searchCourses(courses, text).map(({ name }) => name)).toEqual(names);
});

const GONE = '2020-01-01 00:00:00';
// The two results are independent. The creator of a MOOC passes `mayDelete` and still gets a
// reason against it, while the creator of a course of unknown origin may not delete it, yet no
// reason is given. A course that is both over and locked reports that it is over.
test.each([
  ['a member of a running course', {}, false, undefined],
  ['its creator', { role: 3, origin_type: '2' }, true, undefined],
  ['a member of a course that is over', { end_time: GONE, lock: 2 }, false, '本课程已结束，暂不支持退出课程'],
  ['a member of a locked course', { lock: 2 }, false, '本课程已锁定，暂不支持退出课程'],
  [
    'the creator of a course that the school opened',
    { role: 3, origin_type: '0' },
    false,
    '该课程为教务中心开课，不允许删除',
  ],
  ['a teacher of a course that the school opened', { role: 4, origin_type: '1' }, false, undefined],
  ['the creator of a MOOC', { role: 3, origin_type: '2', course_property: '2' }, true, '不可以删除mooc课程'],
  ['the creator of a course of unknown origin', { role: 3 }, false, undefined],
])('deleting or leaving a course as %s', (_, fields, deletes, reason) => {
  expect(mayDelete(course(fields))).toBe(deletes);
  expect(leaveProblem(course(fields), now)).toBe(reason);
});
