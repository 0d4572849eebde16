import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { onLineBack } from '#/net/line';
import { isInFront, onForeground } from '#/platform/appState';
import { onLateEnd } from '#/session/navigation';
import { useNewest } from './useNewest';

/** Says whether the user sees the screen that asks; covered ones stay mounted. */
export function useShowing() {
  const navigation = useContext(NavigationContext);
  return () => isInFront() && (navigation?.isFocused() ?? true);
}

/**
 * Calls back when what a screen shows may have aged: when the user returns to it or to the app, when the school answers
 * again, and when something ends well whose screen was left before. A covered screen waits until it shows. `missed` says
 * that events may have been missed meanwhile.
 */
export function useReturn(handler: (missed: boolean) => void) {
  const navigation = useContext(NavigationContext);
  const isShowing = useShowing();
  const again = useNewest(handler);
  const showing = useNewest(isShowing);
  useEffect(() => {
    // A screen that opens is told of its focus too.
    let left = navigation?.isFocused() === false;
    let missed = false;
    const wake = () => {
      if (showing()) again(true);
      else missed = true;
    };
    const subscriptions = [
      navigation?.addListener('blur', () => {
        left = true;
      }),
      navigation?.addListener('focus', () => {
        if (left) again(missed);
        left = false;
        missed = false;
      }),
      onForeground(wake),
      onLineBack(wake),
      onLateEnd(wake),
    ];
    return () => {
      for (const forget of subscriptions) forget?.();
    };
  }, [navigation, again, showing]);
}
