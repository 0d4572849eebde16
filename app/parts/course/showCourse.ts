import { MOOC } from '#/domain/courses';
import { course_card_point, course_code_point, course_manager_item_point } from '#/domain/points';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';

/** What every screen of a course is given. */
export const courseParams = (item: Course) => ({
  item,
  title: item.name,
  point: course_card_point(item.id, item.name ?? ''),
});

/** Opens a course to which the user belongs. */
export const showCourse = (item: Course) =>
  push(item.course_property === MOOC ? 'courseMoocDetail' : 'courseDetail', courseParams(item));

export const showAnnouncements = (group_id: string) =>
  push('courseNotice', { title: '课程公告列表', point: course_manager_item_point(group_id, '课程公告') });

/** Reads the code of a course, or of anything else. */
export const openScanner = () => push('scan', { title: '扫一扫', point: course_code_point() });
