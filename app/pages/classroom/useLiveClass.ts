import { useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { type Pager, useOnStale, useQuery } from '#/components';
import { INSIDE, isLiveClass, playingCourseware } from '#/domain/classroom';
import { inBackground } from '#/net/request';
import { isInClass } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';

const CLASS_HEARTBEAT_MS = 60_000;

const runningClass = () => {
  const { liveClass } = readState(({ home }) => home);
  return isLiveClass(liveClass) ? liveClass : undefined;
};

/** Tells the server that the user is still in the class. */
function sendHeartbeat() {
  const open = runningClass();
  if (open) dispatch(HomeActions.joinCourse({ group_id: open.group_id, course_id: open.id }));
}
async function enter({ group_id }: { group_id: string }) {
  const answer = await dispatchAsync(HomeActions.getOpenCourse({ group_id, is_in_course: INSIDE }));
  // Sent here, since an event may replace that request by another one meanwhile.
  if (answer?.success && isInClass()) sendHeartbeat();
  return answer;
}

/**
 * Keeps the user in a course's live class as long as its screen is open, including the screens above it. A teacher who
 * has just started the class is in it already, unless it was running and playing something; everybody else enters it,
 * with retries. `entry` is the state of that request.
 */
export function useLiveClass(group_id: string, hasStartedClass = false) {
  const record = useSelector(({ home }: RootState) => home.liveClass);
  const liveClass = isLiveClass(record) ? record : undefined;
  const [isInAlready] = useState(hasStartedClass && liveClass !== undefined && !playingCourseware(liveClass));
  const joinQuery = useQuery(enter, isInAlready ? undefined : { group_id }, { once: true });
  const hasJoined = !joinQuery.busy && !joinQuery.failed;
  // Once in the class, there is nothing to refresh.
  const entry: Partial<Pager> = { ...joinQuery, refresh: hasJoined ? undefined : joinQuery.refresh };

  useOnStale(() => {
    // If the user was removed from the course, the course's home reports that.
    if (hasJoined && liveClass) inBackground(() => dispatch(HomeActions.returnToClass({ group_id })));
  });
  useEffect(() => {
    // A late response may have left state of the previous class.
    dispatch(ImActions.initIMState());
    const timer = setInterval(sendHeartbeat, CLASS_HEARTBEAT_MS);
    return () => {
      clearInterval(timer);
      dispatch(ImActions.initIMState());
    };
  }, []);

  return { liveClass, entry };
}
