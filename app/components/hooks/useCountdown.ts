import { useEffect, useRef, useState } from 'react';

/**
 * Counts `time` down to zero by one `tick` at a time, both in milliseconds, and calls `onEnd` a tick later. It follows
 * the clock, because timers run late on a busy device and pause in a hidden window.
 */
export function useCountdown(time: number, tick: number, onEnd: () => void) {
  const [duration] = useState(time);
  const [remaining, setRemaining] = useState(Math.max(0, time));
  const latestOnEnd = useRef(onEnd);
  useEffect(() => {
    latestOnEnd.current = onEnd;
  }, [onEnd]);

  useEffect(() => {
    const deadline = Date.now() + duration;
    const timer = setInterval(() => {
      const ticks = Math.round((deadline - Date.now()) / tick);
      if (ticks >= 0) return setRemaining(ticks * tick);
      clearInterval(timer);
      setRemaining(0);
      latestOnEnd.current();
    }, tick);
    return () => clearInterval(timer);
  }, [duration, tick]);
  return remaining;
}
