import { getCourseCanWatchByWatchType, hasEnded, WatchType } from '#/domain/courses';
import type { Course, EndSetting, Role } from '#/domain/records';
import { getMemberRole, judgeRoleIsPreviewWeight, STUDENT } from '#/domain/roles';
import { toast_info } from './toast';

/** Is the course over? Then nothing in it can be changed any more, and the user is told so. */
export function judgeGroupIsEnd(course: Pick<Course, 'end_time'>, tell = true) {
  const ended = hasEnded(course);
  if (ended && tell) toast_info('课程已经结课，不允许操作');
  return ended;
}

/** Whoever only watches the course can't change it, and is told so. */
export function previewRefused(role: Role) {
  const refused = judgeRoleIsPreviewWeight(role);
  if (refused) toast_info(`${getMemberRole(role)}禁止操作`);
  return refused;
}

/**
 * May the user open this part of the course? Once it is over, students see only what its teachers left open.
 * They are told, except of the content: the screens say that in its place.
 */
export function judgeCanWatch(
  type: number,
  role: Role,
  course: Pick<Course, 'name' | 'end_time'>,
  { can_watch_module }: EndSetting,
) {
  if (role !== STUDENT || !hasEnded(course) || can_watch_module?.includes(type)) return true;
  if (type !== WatchType.content) {
    toast_info(`课程"${course.name}"已结课，禁止访问${getCourseCanWatchByWatchType(type)}`);
  }
  return false;
}
