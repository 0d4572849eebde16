import { useEffect, useRef, useState } from 'react';

/**
 * Counts `time` down to zero by one `tick` at a time, both in milliseconds, and ends a tick later. It follows the
 * clock, because timers run late on a busy device and rest in a hidden window.
 */
export function useCountdown(time: number, tick: number, onEnd: () => void) {
  const [start] = useState(time);
  const [left, setLeft] = useState(Math.max(0, time));
  const end = useRef(onEnd);
  useEffect(() => {
    end.current = onEnd;
  }, [onEnd]);

  useEffect(() => {
    const deadline = Date.now() + start;
    const timer = setInterval(() => {
      const ticks = Math.round((deadline - Date.now()) / tick);
      if (ticks >= 0) return setLeft(ticks * tick);
      clearInterval(timer);
      setLeft(0);
      end.current();
    }, tick);
    return () => clearInterval(timer);
  }, [start, tick]);
  return left;
}
