import { LOCKED, PRIVATE } from './courses';
import type { Course } from './records';

const ARCHIVED = 1;
export const MEMBER = 2;
const NOBODY = 3;

/** Why a course doesn't take in this user: the first reason, or nothing. */
export function joinProblem(course: Course, userId?: string) {
  if (course.filed === ARCHIVED) return '课程已归档';
  if (course.member_staus === MEMBER) return '你已经是课程成员了~';
  if (course.lock === LOCKED) return '课程已锁定';
  if (course.join_type === NOBODY) return '禁止加入';
  if (course.public_type === PRIVATE && course.creator !== userId) return '该课程未公开，无法加入';
}

/** What the code holds with which others join: the app's scanner looks for these words. */
export function joinAddress(homepage = '', { id = '', lock, join_type }: Partial<Course>) {
  const fields = `lock=${lock ?? ''}&join_type=${join_type ?? ''}&group_id=${encodeURIComponent(id)}`;
  return `${homepage}joinGroupQrCode/?${fields}&qrtype=JOIN_GROUP`;
}
