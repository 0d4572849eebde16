import { useCallback, useEffect, useRef } from 'react';

/** Gives a function that puts work off for some time. New work takes the place of what still waits; closing ends it. */
export function useTimeout() {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return useCallback((work: () => void, time: number) => {
    clearTimeout(timer.current);
    timer.current = setTimeout(work, time);
  }, []);
}
