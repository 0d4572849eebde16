import { useEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { useReturn } from '#/components';
import { isLiveClass } from '#/domain/classroom';
import { ask, put, select } from '#/session/session';
import type { RootState } from '#/state';

const BEAT = 60_000;

const openClass = () => {
  const { currentCourse } = select(({ home }) => home);
  return isLiveClass(currentCourse) ? currentCourse : undefined;
};

/** Tells the school that the user is still there. */
function beat() {
  const open = openClass();
  if (open) put(HomeActions.joinCourse({ group_id: open.group_id, course_id: open.id }));
}

/**
 * Keeps the user in the live class of a course as long as its screen is open, whatever is opened from there. Who has just
 * begun the class is in it already; everybody else enters it, and tries again until that succeeds.
 */
export function useLiveClass(group_id: string, hasBegunIt = false) {
  const record = useSelector(({ home }: RootState) => home.currentCourse);
  const liveClass = isLiveClass(record) ? record : undefined;
  const isIn = useRef(hasBegunIt && liveClass !== undefined);

  const enter = async () => {
    if (isIn.current) return;
    const answer = await ask(HomeActions.getOpenCourse({ group_id, is_in_course: 1, needJoin: true }));
    if (answer?.success) isIn.current = true;
  };
  useReturn(() => {
    if (!isIn.current) void enter();
    else if (liveClass) put(HomeActions.returnToClass({ group_id }));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the screen opens
  useEffect(() => {
    // An answer may have come when the class before had closed.
    put(ImActions.initIMState());
    void enter();
    if (!select(({ home }) => home.courseResources).length) put(HomeActions.getGroupResources({ group_id }));
    const timer = setInterval(beat, BEAT);
    return () => {
      clearInterval(timer);
      put(ImActions.initIMState());
    };
  }, []);

  return { liveClass, enter };
}
