import { useIsFocused } from '@react-navigation/native';
import { useEffect } from 'react';
import { toast_info } from '#/feedback/toast';
import { takeAway } from '#/flows/channel/events';
import { currentScreen } from '#/session/navigation';

/**
 * Closes a screen once somebody has deleted what it shows, and says so. A covered one waits until it shows: what lies
 * above may be a form that its writer still needs.
 */
export function useCloseWhenDeleted(isGone: boolean, what: string) {
  const isShowing = useIsFocused();
  useEffect(() => {
    if (!isGone || !isShowing) return;
    takeAway(currentScreen().leave);
    toast_info(`${what}已被删除`);
  }, [isGone, isShowing, what]);
}
