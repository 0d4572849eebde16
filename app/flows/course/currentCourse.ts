import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { dispatch, readState } from '#/session/session';

/** The current course if it has this id. */
export function currentCourse(group_id: string) {
  const course = readState(({ home }) => home.course);
  return course.id === group_id ? (course as Course) : undefined;
}

const lists = [
  { read: 'courseStuList', set: HomeActions.setTeamStudentList },
  { read: 'courseTeachList', set: HomeActions.setTeamTeacherList },
] as const;

/**
 * Changes a course everywhere in the store: in the user's lists, and as the current course, which may be in neither list.
 */
export function changeCourse(id: string | undefined, change: (course: Course) => Course) {
  if (!id) return;
  for (const { read, set } of lists) {
    const courses = readState(({ home }) => home[read]);
    if (courses.some((course) => course.id === id))
      dispatch(set(courses.map((course) => (course.id === id ? change(course) : course))));
  }
  const open = currentCourse(id);
  if (open) dispatch(HomeActions.setCourse(change(open)));
}

export function removeCourse(id: string | undefined) {
  for (const { read, set } of lists) {
    const courses = readState(({ home }) => home[read]);
    if (courses.some((course) => course.id === id)) dispatch(set(courses.filter((course) => course.id !== id)));
  }
}
