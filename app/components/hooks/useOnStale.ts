import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { onEvents } from '#/flows/channel/listeners';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { isInFront } from '#/platform/appState';
import { onLateEnd } from '#/session/navigation';
import { useLatestCallback } from './useLatestCallback';

/** Says whether the user sees the screen that asks; covered ones stay mounted. */
export function useShowing() {
  const navigation = useContext(NavigationContext);
  return () => isInFront() && (navigation?.isFocused() ?? true);
}

/** The events that change what a screen shows: all of these kinds, or those of one course. */
export type Concern = { hears?: readonly number[]; group_id?: string };

/**
 * Calls back when what a screen shows may have aged: when the user returns to it or to the app, when the school answers
 * again, when something ends well whose screen was left before, and after the events that concern it. A covered screen
 * waits until it shows. The user has not asked: what is sent at once shows no toast.
 */
export function useOnStale(handler: () => void, { hears = [], group_id }: Concern = {}) {
  const navigation = useContext(NavigationContext);
  const isShowing = useShowing();
  const again = useLatestCallback(() => inBackground(handler));
  const showing = useLatestCallback(isShowing);
  const codes = hears.join();
  useEffect(() => {
    // A screen that opens is told of its focus too.
    let left = navigation?.isFocused() === false;
    const wake = () => {
      if (showing()) again();
    };
    const subscriptions = [
      navigation?.addListener('blur', () => {
        left = true;
      }),
      navigation?.addListener('focus', () => {
        if (left) again();
        left = false;
      }),
      onStale(wake),
      onLateEnd(wake),
      codes ? onEvents(codes.split(',').map(Number), wake, group_id) : undefined,
    ];
    return () => {
      for (const forget of subscriptions) forget?.();
    };
  }, [navigation, again, showing, codes, group_id]);
}
