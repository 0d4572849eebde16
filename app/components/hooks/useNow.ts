import { useEffect, useReducer } from 'react';
import { schoolNow } from '#/platform/clock';

const UPDATE_INTERVAL_MS = 5000;

/** The school's time. Renders again every few seconds, so that an open screen shows what has begun or ended. */
export function useNow() {
  // The compiler would keep the first result.
  'use no memo';
  const [, render] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const timer = setInterval(render, UPDATE_INTERVAL_MS);
    return () => clearInterval(timer);
  }, []);
  return schoolNow();
}
