import { useRef } from 'react';
import { toastIfNoResponse, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

/**
 * Loads the classes of a course for a dialog that opens with them. Gives nothing when they could not be had, which the
 * user has been told, or when another course was asked for or another screen opened meanwhile.
 */
export function useClasses() {
  const request = useRef(0);
  return async (group_id: string) => {
    const mine = ++request.current;
    const screen = currentScreen();
    const answer = await withSpinner(() => toastIfNoResponse(HomeApi.groupClassList({ group_id })));
    return answer?.success && mine === request.current && screen.isOnTop() ? answer.data : undefined;
  };
}
