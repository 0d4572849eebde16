import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { onEvents } from '#/flows/channel/listeners';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { isInForeground } from '#/platform/appState';
import { onLateSuccess } from '#/session/navigation';
import { useLatestCallback } from './useLatestCallback';

/** Returns a function that tells whether this screen is visible; covered screens stay mounted. */
export function useIsVisible() {
  const navigation = useContext(NavigationContext);
  return () => isInForeground() && (navigation?.isFocused() ?? true);
}

/** The codes of the events that make a screen's data stale, optionally only those of one course. */
export type StaleOptions = { staleOn?: readonly number[]; group_id?: string };

/**
 * Calls `handler` when a screen's data may be stale: when the user returns to the screen or the app, when the server
 * responds again, when a form of a closed screen has been saved, and after the events of `staleOn`. A covered screen
 * waits until it is visible. Requests that `handler` sends synchronously run in the background, without toasts.
 */
export function useOnStale(handler: () => void, { staleOn = [], group_id }: StaleOptions = {}) {
  const navigation = useContext(NavigationContext);
  const isVisible = useIsVisible();
  const runInBackground = useLatestCallback(() => inBackground(handler));
  const isVisibleNow = useLatestCallback(isVisible);
  const eventCodes = staleOn.join();
  useEffect(() => {
    // `focus` also fires when a screen opens.
    let wasCovered = navigation?.isFocused() === false;
    const runIfVisible = () => {
      if (isVisibleNow()) runInBackground();
    };
    const subscriptions = [
      navigation?.addListener('blur', () => {
        wasCovered = true;
      }),
      navigation?.addListener('focus', () => {
        if (wasCovered) runInBackground();
        wasCovered = false;
      }),
      onStale(runIfVisible),
      onLateSuccess(runIfVisible),
      eventCodes ? onEvents(eventCodes.split(',').map(Number), runIfVisible, group_id) : undefined,
    ];
    return () => {
      for (const unsubscribe of subscriptions) unsubscribe?.();
    };
  }, [navigation, runInBackground, isVisibleNow, eventCodes, group_id]);
}
