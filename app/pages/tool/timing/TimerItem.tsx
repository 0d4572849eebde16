import { Controls } from './Controls';
import { Time } from './Time';
import { useTicking } from './useTicking';

/** A stopwatch. */
export function TimerItem() {
  const { time, setTimer, isRunning, isPaused, start, pause, resume, reset } = useTicking('up');
  const back = () => {
    reset();
    setTimer(0);
  };
  return (
    <>
      <Time time={time} />
      <Controls
        isRunning={isRunning}
        isPaused={isPaused}
        {...{ start, pause, resume, back }}
        halt="停止"
        leave="复位"
      />
    </>
  );
}
