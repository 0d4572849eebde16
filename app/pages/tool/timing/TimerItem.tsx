/*
 * Counts up from zero and connects the timer to its buttons.
 */
import { Controls } from './Controls';
import { Time } from './Time';
import { useTimer } from './useTimer';

/** A stopwatch. */
export function TimerItem() {
  const { time, setTimer, isRunning, isPaused, start, pause, resume, reset } = useTimer('up');
  // `reset` only makes the timer idle and keeps its time, so without `setTimer(0)` the next start
  // would continue from the old value.
  const resetToZero = () => {
    reset();
    setTimer(0);
  };
  return (
    <>
      <Time time={time} />
      <Controls
        isRunning={isRunning}
        isPaused={isPaused}
        {...{ start, pause, resume }}
        reset={resetToZero}
        pauseText="停止"
        resetText="复位"
      />
    </>
  );
}
