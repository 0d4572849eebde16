import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';
import { onLineBack } from '#/net/line';
import { onForeground } from '#/platform/appState';

/** Says whether the screen that asks shows; covered ones stay mounted. */
export function useShowing() {
  const navigation = useContext(NavigationContext);
  return () => navigation?.isFocused() ?? true;
}

/**
 * Calls back when what a screen shows may have aged: when the user returns to it or to the app, and when the school
 * answers again. A covered screen waits until it shows.
 */
export function useReturn(handler: () => void) {
  const navigation = useContext(NavigationContext);
  const isShowing = useShowing();
  const again = useEffectEvent(handler);
  const ifShowing = useEffectEvent(() => {
    if (isShowing()) handler();
  });
  useEffect(() => {
    let left = false;
    const subscriptions = [
      navigation?.addListener('blur', () => {
        left = true;
      }),
      navigation?.addListener('focus', () => {
        if (left) again();
        left = false;
      }),
      onForeground(() => ifShowing()),
      onLineBack(() => ifShowing()),
    ];
    return () => {
      for (const forget of subscriptions) forget?.();
    };
  }, [navigation]);
}
