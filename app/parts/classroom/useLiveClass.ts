import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { type Pager, useOnStale, useQuery } from '#/components';
import { isLiveClass, playingCourseware } from '#/domain/classroom';
import { inBackground } from '#/net/request';
import { isInClass } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';

const BEAT = 60_000;

const openClass = () => {
  const { liveClass } = readState(({ home }) => home);
  return isLiveClass(liveClass) ? liveClass : undefined;
};

/** Tells the school that the user is still there. */
function beat() {
  const open = openClass();
  if (open) dispatch(HomeActions.joinCourse({ group_id: open.group_id, course_id: open.id }));
}
async function enter({ group_id }: { group_id: string }) {
  const answer = await dispatchAsync(HomeActions.getOpenCourse({ group_id, is_in_course: 1 }));
  // Not left to that request: an event may ask anew meanwhile, and its answer counts for both.
  if (answer?.success && isInClass()) beat();
  return answer;
}

/**
 * Keeps the user in the live class of a course as long as its screen is open, whatever is opened from there. Who has just
 * begun the class is in it already, unless it turned out to run and play; everybody else enters it, and tries again until
 * that succeeds: `entry` says how it goes.
 */
export function useLiveClass(group_id: string, hasBegunIt = false) {
  const record = useSelector(({ home }: RootState) => home.liveClass);
  const liveClass = isLiveClass(record) ? record : undefined;
  const [hasBegun] = useState(hasBegunIt && liveClass !== undefined && !playingCourseware(liveClass));
  const asked = useQuery(enter, hasBegun ? undefined : { group_id }, { once: true });
  const isIn = !asked.busy && !asked.failed;
  // Whoever is in has nothing to ask for.
  const entry: Partial<Pager> = { ...asked, refresh: isIn ? undefined : asked.refresh };

  useOnStale(() => {
    // Whoever is no longer in the course is told so by its home.
    if (isIn && liveClass) inBackground(() => dispatch(HomeActions.returnToClass({ group_id })));
  });
  useEffect(() => {
    // An answer may have come when the class before had closed.
    dispatch(ImActions.initIMState());
    const timer = setInterval(beat, BEAT);
    return () => {
      clearInterval(timer);
      dispatch(ImActions.initIMState());
    };
  }, []);

  return { liveClass, entry };
}
