import { JoinType, LOCKED, PRIVATE } from './courses';
import type { Course } from './records';

const ARCHIVED = 1;
export const MEMBER = 2;

/** Why the user can't join a course; undefined if they can. */
export function joinProblem(course: Course, userId?: string) {
  if (course.filed === ARCHIVED) return '课程已归档';
  if (course.member_staus === MEMBER) return '你已经是课程成员了~';
  if (course.lock === LOCKED) return '课程已锁定';
  if (course.join_type === JoinType.forbidden) return '禁止加入';
  if (course.public_type === PRIVATE && course.creator !== userId) return '该课程未公开，无法加入';
}

/** The URL in the QR code for joining a course; the app's scanner looks for `joinGroupQrCode` and `JOIN_GROUP`. */
export function joinAddress(homepage = '', { id = '', lock, join_type }: Partial<Course>) {
  const fields = `lock=${lock ?? ''}&join_type=${join_type ?? ''}&group_id=${encodeURIComponent(id)}`;
  return `${homepage}joinGroupQrCode/?${fields}&qrtype=JOIN_GROUP`;
}
