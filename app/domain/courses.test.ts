/*
 * Checks what users are told about a course and how its state follows from the clock. The first
 * table compares texts and flags that are computed while the table is built; the later tests cover
 * the sorting of lists, the limits of a course's time span and the menu tiles by role. Times are
 * passed in, so no clock has to be faked.
 */
import {
  getCourseJoinTypeDesc,
  getCourseOriginTypeName,
  getCoursePublicTypeDesc,
  getCoursePublicTypeName,
  getCourseResourceRemind,
  getCourseScaleRemind,
  getGroupTimeState,
  getMainTeacherInfo,
  hasEnded,
  isRunning,
  listedCourses,
} from './courses';
import { getCourseFuncItems, getCourseMoocFuncItems } from './menuTiles';
import { Course } from './records';

/**
 * Creator, teacher and visitor. The visitor's role 7 has no entry in `roleSortMeta`, so it sorts
 * behind the others.
 */
const A = { role: 3, nickname: '甲' };
const B = { role: 4, nickname: '乙' };
const guest = { role: 7, nickname: '客' };

// The number 1 has a description but no name: the description lookup converts the code to a text,
// while the name lookup accepts only texts.
test.each([
  ['the name of a private course', getCoursePublicTypeName('1'), '私有课程'],
  ['the short name', getCoursePublicTypeName('3', true), '校内'],
  ['no name for a code that is a number', getCoursePublicTypeName(1), undefined],
  ['help for that number all the same', getCoursePublicTypeDesc(1), '*私有课程仅教师可以查看'],
  ['no help for an unknown code', getCoursePublicTypeDesc('9') + getCourseJoinTypeDesc(undefined), ''],
  ['an origin for courses without one', getCourseOriginTypeName(), '教务开课'],

  ['the creator before teachers and those without a place last', getMainTeacherInfo([guest, B, A]), '甲、乙、客'],
  ['teachers that are a text already', getMainTeacherInfo('甲，乙'), '甲，乙'],
  ['those of a course record', getMainTeacherInfo(Course({ id: 'math', teachers: '甲，乙' })?.teachers), '甲，乙'],
  ['no teachers', getMainTeacherInfo(), ''],

  ['what teachers can do about too many members', getCourseScaleRemind(4).slice(-7), '超过2000。'],
  ['that visitors can only ask for it', getCourseScaleRemind(7, 500), '本课程总人数已超限，请提醒教师进行课程拆分。'],
  ['how teachers fill an empty course', getCourseResourceRemind(2).startsWith("内容为空\n\n点击'新增'"), true],
  ['that students find nothing', getCourseResourceRemind(1), '内容为空'],

  ['a live class to members', isRunning({ role: 1, course_status: 1 }), true],
  ['no live class to visitors', isRunning({ role: 7, course_status: 1 }), false],
])('shows %s', (_, shown, expected) => {
  expect(shown).toBe(expected);
});

test('lists courses latest first, each with those who teach it', () => {
  // The cast lets these incomplete records pass as courses. Their teachers come in the three forms
  // a list must cope with: an array, a text and none at all.
  const courses = [
    { id: 'old', created_at: '2026-01-01 00:00:00', teachers: [B, guest, { role: 2 }, A, { ...B, nickname: '丙' }] },
    { id: 'new', created_at: '2026-03-01 00:00:00', teachers: '甲，乙' },
    { id: 'as new', created_at: '2026-03-01 00:00:00' },
  ] as never[];
  // The two courses with equal dates keep their order. Roles 7 and 2 are dropped from the array, 甲
  // moves to the front as creator, and 乙 stays before 丙, who has the same role. Teachers given as
  // a text are left alone.
  expect(listedCourses(courses)).toEqual([
    courses[1],
    courses[2],
    { id: 'old', created_at: '2026-01-01 00:00:00', teachers: [A, B, { ...B, nickname: '丙' }] },
  ]);
});

// Columns are start, end, expected `TimeState` and whether the course has ended. The two answers
// can differ: without a start the state is running, yet `hasEnded` looks only at the end, which
// has passed.
test.each([
  ['begins in a second', '2026-03-01 12:00:01', '2026-05-01 00:00:00', 1, false],
  ['began a second ago', '2026-03-01 11:59:59', '2026-05-01 00:00:00', 0, false],
  ['begins now', '2026-03-01 12:00:00', '2026-05-01 00:00:00', 2, false],
  ['ends now', '2026-01-01 00:00:00', '2026-03-01 12:00:00', 2, false],
  ['ended a second ago', '2026-01-01 00:00:00', '2026-03-01 11:59:59', 2, true],
  ['has no end', '2026-05-01 00:00:00', undefined, 0, false],
  ['has no start', '', '2026-01-01 00:00:00', 0, true],
])('at noon, a course that %s', (_, start_time, end_time, state, ended) => {
  // Months count from 0, so this is noon on 1 March in local time, matching the times in the
  // table, which carry no zone.
  const now = new Date(2026, 2, 1, 12).valueOf();
  expect(getGroupTimeState({ start_time, end_time }, now)).toBe(state);
  expect(hasEnded({ end_time }, now)).toBe(ended);
});

test('students find their own results and an overview where others manage; MOOC courses have no groups', () => {
  // Joining the titles checks their order as well as their presence.
  const titles = (items: { title: string }[]) => items.map(({ title }) => title).join(' ');
  expect(titles(getCourseFuncItems(1))).toBe('作业任务 课程工具 分组 我的学情 课程画像 课程概况 通知公告');
  expect(titles(getCourseMoocFuncItems(4))).toBe('作业任务 课程工具 学生学情 课程画像 课程管理 通知公告');
});
