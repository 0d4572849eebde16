import { useEffect, useLayoutEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, readState, session } from '#/session/session';
import { courseIdSelector } from '#/state/selectors';

/** The role in which the server gives a non-member access to a course. */
export const Entry = { observer: 1, visitor: 4 } as const;
export type Entry = (typeof Entry)[keyof typeof Entry];

/**
 * Makes a course the current one while its home is mounted. Non-members have to `enter` before they request anything in
 * it; the token for that is dropped when the course closes.
 */
export function useAsCurrentCourse(course: Course) {
  const { id: group_id, site_id = '' } = course;
  const openedId = useSelector(courseIdSelector);
  const isOpen = openedId === group_id;

  const wasOpen = useRef(false);
  // Before the first paint, or a teacher would briefly see the student's view.
  useLayoutEffect(() => {
    // A course that was opened above this one stays the current one until it closes.
    if (wasOpen.current && openedId && !isOpen) return;
    wasOpen.current = true;
    if (!isOpen) session.access_group_token = null;
    if (readState(({ home }) => home.course) !== course) dispatch(HomeActions.setCourse(course));
  }, [course, openedId, isOpen]);

  const lastEntry = useRef(0);
  useEffect(() => {
    session.group_touch_time = Date.now();
    return () => {
      lastEntry.current++;
      // Another course may have been opened from here.
      if (readState(courseIdSelector) !== group_id) return;
      dispatch(HomeActions.clearCourseData());
      session.group_touch_time = null;
      session.access_group_token = null;
    };
  }, [group_id]);

  /** Returns whether the server gives the user access; undefined without a response, or if the user has left. */
  const enter = async (role_type: Entry) => {
    const thisEntry = ++lastEntry.current;
    session.access_group_token = null;
    const answer = await HomeApi.queryGroupAccessAuth({ group_id: site_id, role_type });
    // The user may have left meanwhile, or tried again.
    if (!answer || thisEntry !== lastEntry.current || readState(courseIdSelector) !== group_id) return;
    const token = answer.success && answer.data?.access_group_token;
    if (!token) return false;
    session.access_group_token = token;
    return true;
  };
  return { isOpen, enter };
}
