import { MOOC } from '#/domain/courses';
import { course_card_point } from '#/domain/points';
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
