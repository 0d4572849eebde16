/*
 * Picks the study menu of a course by two choices: the role selects the student or the staff list,
 * and a MOOC then keeps only what inMooc also names.
 */
import { MOOC } from './courses';
import type { Course, Role } from './records';
import { STUDENT } from './roles';

/** The entries of a course's study menu, in their order. */
const entries = {
  portrait_my: '我的画像',
  rank: '排行榜',
  course_task: '课程任务',
  study_length: '学习时长',
  sign_teach: '签到',
  sign_study: '签到记录',
  performance: '课堂表现',
  appraise: '评价活动',
  achievement: '总评成绩',
  wrong_book: '错题本',
};
export type StudyEntry = keyof typeof entries;

const ofStudents: StudyEntry[] = [
  'portrait_my',
  'course_task',
  'study_length',
  'sign_study',
  'performance',
  'appraise',
  'wrong_book',
];
const ofStaff: StudyEntry[] = [
  'rank',
  'course_task',
  'study_length',
  'sign_teach',
  'performance',
  'appraise',
  'achievement',
];
const inMooc: StudyEntry[] = ['course_task', 'study_length', 'achievement'];

/**
 * The order comes from the role's list, not from inMooc. Staff in a MOOC get all three of its
 * entries; students get two, because their list has no achievement.
 */
export const studyEntries = (role: Role, { course_property }: Pick<Course, 'course_property'>) =>
  (role === STUDENT ? ofStudents : ofStaff)
    .filter((key) => course_property !== MOOC || inMooc.includes(key))
    .map((key) => ({ key, title: entries[key] }));
