import { useEffect, useState } from 'react';

const SECOND = 1000;
type Stage = 'idle' | 'counting' | 'halted';

/**
 * Counts whole seconds, up without end or down to zero. They follow the clock: timers run late on a busy device, and
 * rest in a hidden window. Halting drops the part of a second that has begun.
 */
export function useTicking(direction: 'up' | 'down') {
  const [stage, setStage] = useState<Stage>('idle');
  const [time, setTimer] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it goes on from the time at which it starts
  useEffect(() => {
    if (stage !== 'counting') return;
    const start = Date.now();
    const timer = setInterval(() => {
      const passed = Math.round((Date.now() - start) / SECOND);
      const next = direction === 'up' ? time + passed : Math.max(0, time - passed);
      setTimer(next);
      if (direction === 'down' && next === 0) setStage('idle');
    }, SECOND);
    return () => clearInterval(timer);
  }, [stage, direction]);

  return {
    time,
    setTimer,
    isRunning: stage !== 'idle',
    isPaused: stage === 'halted',
    start: () => setStage('counting'),
    pause: () => setStage('halted'),
    resume: () => setStage('counting'),
    reset: () => setStage('idle'),
  };
}
