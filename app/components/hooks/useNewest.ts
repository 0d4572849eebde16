import { useCallback, useEffect, useRef } from 'react';

/** One function that always runs the newest `handler`: for whoever goes on with the first one it was given. */
export function useNewest<Args extends unknown[]>(handler: (...args: Args) => void) {
  const newest = useRef(handler);
  useEffect(() => {
    newest.current = handler;
  }, [handler]);
  return useCallback((...args: Args) => newest.current(...args), []);
}
