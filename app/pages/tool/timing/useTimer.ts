import { useEffect, useState } from 'react';

const SECOND_MS = 1000;
type Stage = 'idle' | 'counting' | 'paused';

/**
 * Counts whole seconds, up without end or down to zero. Reads the clock, since intervals run late on a busy device and
 * pause in a hidden window. Pausing drops the second that has begun.
 */
export function useTimer(direction: 'up' | 'down') {
  const [stage, setStage] = useState<Stage>('idle');
  const [time, setTimer] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it counts on from the time at which it was started
  useEffect(() => {
    if (stage !== 'counting') return;
    const start = Date.now();
    const timer = setInterval(() => {
      const passed = Math.round((Date.now() - start) / SECOND_MS);
      const next = direction === 'up' ? time + passed : Math.max(0, time - passed);
      setTimer(next);
      if (direction === 'down' && next === 0) setStage('idle');
    }, SECOND_MS);
    return () => clearInterval(timer);
  }, [stage, direction]);

  return {
    time,
    setTimer,
    isRunning: stage !== 'idle',
    isPaused: stage === 'paused',
    start: () => setStage('counting'),
    pause: () => setStage('paused'),
    resume: () => setStage('counting'),
    reset: () => setStage('idle'),
  };
}
