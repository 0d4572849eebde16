import { useCallback, useLayoutEffect, useRef } from 'react';

/** Returns a stable function that always calls the latest `handler`. */
export function useLatestCallback<Args extends unknown[], Result>(handler: (...args: Args) => Result) {
  const latest = useRef(handler);
  useLayoutEffect(() => {
    latest.current = handler;
  });
  return useCallback((...args: Args) => latest.current(...args), []);
}
