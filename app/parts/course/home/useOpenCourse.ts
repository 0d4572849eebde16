import { useEffect, useLayoutEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, readState, session } from '#/session/session';
import type { RootState } from '#/state';

/** As what the school lets somebody in who is no member of a course. */
export const Entry = { observer: 1, visitor: 4 } as const;
export type Entry = (typeof Entry)[keyof typeof Entry];

const openId = ({ home }: RootState) => home.course.id;

/**
 * Makes a course the open one for as long as its home stands. Those who are no members of it have to `enter` before
 * they ask for anything in it; what lets them in goes when the course closes.
 */
export function useOpenCourse(course: Course) {
  const { id: group_id, site_id = '' } = course;
  const open = useSelector(openId);
  const isOpen = open === group_id;

  const wasOpen = useRef(false);
  // Before the first picture, or a teacher would see it as a student.
  useLayoutEffect(() => {
    // Another course that was opened above this one stays the open one until it closes.
    if (wasOpen.current && open && !isOpen) return;
    wasOpen.current = true;
    if (!isOpen) session.access_group_token = null;
    if (readState(({ home }) => home.course) !== course) dispatch(HomeActions.setCourse(course));
  }, [course, open, isOpen]);

  const entries = useRef(0);
  useEffect(() => {
    session.group_touch_time = Date.now();
    return () => {
      entries.current++;
      // Another course may have been opened from here.
      if (readState(openId) !== group_id) return;
      dispatch(HomeActions.clearCourseData());
      session.group_touch_time = null;
      session.access_group_token = null;
    };
  }, [group_id]);

  /** Gives whether the school lets the user in; nothing where it hasn't said, or the user has left. */
  const enter = async (role_type: Entry) => {
    const entry = ++entries.current;
    session.access_group_token = null;
    const answer = await HomeApi.queryGroupAccessAuth({ group_id: site_id, role_type });
    // The user may have left meanwhile, or asked again.
    if (!answer || entry !== entries.current || readState(openId) !== group_id) return;
    const token = answer.success && answer.data?.access_group_token;
    if (!token) return false;
    session.access_group_token = token;
    return true;
  };
  return { isOpen, enter };
}
