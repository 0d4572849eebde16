import { useCallback, useLayoutEffect, useRef } from 'react';

/** For handlers that outlive the render that made them: stays the same function, and does what the newest one does. */
export function useLatestCallback<Args extends unknown[], Result>(handler: (...args: Args) => Result) {
  const newest = useRef(handler);
  useLayoutEffect(() => {
    newest.current = handler;
  });
  return useCallback((...args: Args) => newest.current(...args), []);
}
