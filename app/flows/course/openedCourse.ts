import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { put, select } from '#/session/session';

/** The open course, if it is still this one. */
export function openedCourse(group_id: string) {
  const course = select(({ home }) => home.currentTeam);
  return course.id === group_id ? (course as Course) : undefined;
}

/** Changes what the app knows of a course while it is open. */
export function changeOpenedCourse(group_id: string, change: Partial<Course>) {
  const course = openedCourse(group_id);
  if (course) put(HomeActions.setCurrentTeam({ ...course, ...change }));
}
