import { getCourseCanWatchByWatchType, hasEnded, WatchType } from '#/domain/courses';
import type { Course, EndSetting, Role } from '#/domain/records';
import { getMemberRole, judgeRoleIsPreviewWeight, STUDENT } from '#/domain/roles';
import { toast_info } from './toast';

/** Whether the course has ended; a toast says that nothing can be changed any more. */
export function judgeGroupIsEnd(course: Pick<Course, 'end_time'>, showsToast = true) {
  const ended = hasEnded(course);
  if (ended && showsToast) toast_info('课程已经结课，不允许操作');
  return ended;
}

/** Whether the role may only view the course; a toast says so. */
export function toastIfPreviewOnly(role: Role) {
  const isPreviewOnly = judgeRoleIsPreviewWeight(role);
  if (isPreviewOnly) toast_info(`${getMemberRole(role)}禁止操作`);
  return isPreviewOnly;
}

/**
 * May the user open this part of the course? Once it has ended, students see only what its teachers left open. A toast
 * says so, except for the content: there the screens show it.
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
