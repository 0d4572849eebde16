import { HomeActions, ImActions } from '#/actions';
import type { Course, CourseEvent } from '#/domain/records';
import { put, select } from '#/session/session';
import { every } from '../flow';

export type EventBody = CourseEvent['msgBody'];

/**
 * What is done on each code. The handlers never wait: events are served one by one, as they came, and one that fails is
 * dropped.
 */
export const eventFlow = (handlers: Record<number, (event: EventBody) => void>) =>
  every(ImActions.textMessageReceive, ({ msgCode, msgBody }) => {
    if (Object.hasOwn(handlers, msgCode)) handlers[msgCode]?.(msgBody);
    return undefined;
  });

/** An id that is missing or empty names nobody, not even somebody else without one. */
export const isSameId = (one: string | undefined, other: string | undefined) => Boolean(one) && one === other;

export const isMe = (person: { id?: string } | undefined) =>
  isSameId(
    person?.id,
    select(({ auth }) => auth.user.id),
  );
/** The course whose screens are open. */
export const isOpen = (id: string | undefined) =>
  isSameId(
    id,
    select(({ home }) => home.currentTeam.id),
  );

const lists = [
  { read: 'courseStuList', set: HomeActions.setTeamStudentList },
  { read: 'courseTeachList', set: HomeActions.setTeamTeacherList },
] as const;

/** Changes a course wherever the user's lists have it. */
export function changeCourse(id: string | undefined, change: (course: Course) => Course) {
  for (const { read, set } of lists) {
    const courses = select(({ home }) => home[read]);
    if (courses.some((course) => isSameId(course.id, id)))
      put(set(courses.map((course) => (course.id === id ? change(course) : course))));
  }
}
export function dropCourse(id: string | undefined) {
  for (const { read, set } of lists) {
    const courses = select(({ home }) => home[read]);
    if (courses.some((course) => isSameId(course.id, id))) put(set(courses.filter((course) => course.id !== id)));
  }
}
