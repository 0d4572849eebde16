import { useCallback, useEffect, useRef } from 'react';
import { whenIdle } from '#/platform/idle';

/** Gives a function that puts work off until the screen is at rest. New work takes the place of what still waits. */
export function useAtRest() {
  const callOff = useRef(() => {});
  useEffect(() => () => callOff.current(), []);
  return useCallback((work: () => void) => {
    callOff.current();
    callOff.current = whenIdle(work);
  }, []);
}
