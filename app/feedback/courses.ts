import { getCourseCanWatchByWatchType, hasEnded, mayWatch } from '#/domain/courses';
import type { Course, EndSetting, Role } from '#/domain/records';
import { getMemberRole, judgeRoleIsPreviewWeight } from '#/domain/roles';
import { schoolNow } from '#/platform/clock';
import { toast_info } from './toast';

/** Whether the course has ended; a toast says that nothing can be changed any more. */
export function judgeGroupIsEnd(course: Pick<Course, 'end_time'>, showsToast = true) {
  const ended = hasEnded(course, schoolNow());
  if (ended && showsToast) toast_info('课程已经结课，不允许操作');
  return ended;
}

/** Whether the role may only view the course; a toast says so. */
export function toastIfPreviewOnly(role: Role) {
  const isPreviewOnly = judgeRoleIsPreviewWeight(role);
  if (isPreviewOnly) toast_info(`${getMemberRole(role)}禁止操作`);
  return isPreviewOnly;
}

/** Whether the user may open this part of the course; if not, a toast says so. */
export function judgeCanWatch(
  type: number,
  role: Role,
  course: Pick<Course, 'name' | 'end_time'>,
  setting: EndSetting,
) {
  const isAllowed = mayWatch(type, role, course, setting, schoolNow());
  if (!isAllowed) toast_info(`课程"${course.name}"已结课，禁止访问${getCourseCanWatchByWatchType(type)}`);
  return isAllowed;
}
