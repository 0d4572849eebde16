import type { TeachingClass } from './records';
import { nameProblem } from './validate';

export const CLASS_NAME = { subject: '班级名称', max: 255 };

/** What is wrong with the name of a teaching class; `others` are the names that are taken. */
export const classNameProblem = (name: string, others: TeachingClass[], before?: string) =>
  nameProblem(name, CLASS_NAME, before) ??
  (others.some(({ class_name }) => class_name === name) ? '课程内班级名称有重复，请重新编辑班级名称' : undefined);

/** Names from other systems may contain line breaks. */
export const inOneLine = (name = '') => name.replace(/[\r\n]/g, ' ');

export const MAX_LIVE_CLASS_SIZE = 500;

/** Why a live class can't be opened for these teaching classes. */
export function openingProblem(classes: TeachingClass[]) {
  if (!classes.length) return '请选择教学班开启课堂';
  const people = classes.reduce((sum, { member_count = 0 }) => sum + member_count, 0);
  return people > MAX_LIVE_CLASS_SIZE ? '课堂上限人数500，已选班级总人数超过上限' : undefined;
}
