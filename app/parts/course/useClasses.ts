import { useRef } from 'react';
import { needAnswer } from '#/feedback/toast';
import { HomeApi } from '#/net/api';

/**
 * Loads the classes of a course for a dialog that opens with them. Gives nothing when they could not be had, which the
 * user has been told, or when another course was asked for meanwhile.
 */
export function useClasses() {
  const request = useRef(0);
  return async (group_id: string) => {
    const mine = ++request.current;
    const answer = await needAnswer(HomeApi.groupClassList({ group_id }));
    return answer?.success && mine === request.current ? answer.data : undefined;
  };
}
