import { useEffect } from 'react';
import { useLatestCallback } from '#/components';

/** Calls back every so many milliseconds while there is a `phase`; each phase begins with a whole wait. */
export function useTicks(ms: number, phase: string | undefined, tick: () => void) {
  const next = useLatestCallback(tick);
  useEffect(() => {
    const timer = phase === undefined ? undefined : setInterval(next, ms);
    return () => clearInterval(timer);
  }, [ms, phase, next]);
}
