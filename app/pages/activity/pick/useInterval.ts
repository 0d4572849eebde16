import { useEffect } from 'react';
import { useLatestCallback } from '#/components';

/** An interval that runs while there is a `phase`, and restarts when it changes. */
export function useInterval(ms: number, phase: string | undefined, tick: () => void) {
  const callback = useLatestCallback(tick);
  useEffect(() => {
    const timer = phase === undefined ? undefined : setInterval(callback, ms);
    return () => clearInterval(timer);
  }, [ms, phase, callback]);
}
