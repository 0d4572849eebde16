import { useCallback, useEffect, useRef } from 'react';

/**
 * Returns a function that runs a callback later. A new callback replaces the pending one, and unmounting cancels it.
 */
export function useTimeout() {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return useCallback((callback: () => void, delay: number) => {
    clearTimeout(timer.current);
    timer.current = setTimeout(callback, delay);
  }, []);
}
