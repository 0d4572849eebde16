import { useRef } from 'react';
import { withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

/**
 * Returns a function that loads the classes of a course before a dialog opens. It returns undefined if that failed,
 * which the user has been told, or if another course was requested or another screen opened meanwhile.
 */
export function useClasses() {
  const lastCall = useRef(0);
  return async (group_id: string) => {
    const thisCall = ++lastCall.current;
    const screen = currentScreen();
    const answer = await withSpinner(() => HomeApi.groupClassList({ group_id }));
    return answer?.success && thisCall === lastCall.current && screen.isOnTop() ? answer.data : undefined;
  };
}
