import { useCallback, useEffect, useRef } from 'react';
import { whenIdle } from '#/platform/idle';

/** Returns a function that defers work until the app is idle. New work replaces what is still waiting. */
export function useWhenIdle() {
  const cancel = useRef(() => {});
  useEffect(() => () => cancel.current(), []);
  return useCallback((work: () => void) => {
    cancel.current();
    cancel.current = whenIdle(work);
  }, []);
}
