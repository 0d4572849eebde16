/*
 * Switches between choosing a duration and showing the time left, depending on whether the timer
 * runs. When the countdown reaches zero or is reset, `useTimer` becomes idle and the choice
 * returns.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { CustomSelect } from '#/components';
import { convertTimeToSeconds } from '#/domain/timing';
import { ChooseTime } from './ChooseTime';
import { Controls } from './Controls';
import { Time } from './Time';
import { useTimer } from './useTimer';

const PRESETS = ['00:00:10', '00:00:30', '00:01:00', '00:05:00'].map((time) => ({ label: time, value: time }));

/** Counts down from a duration that the teacher chooses, which stays selected for the next time. */
export function CountdownItem() {
  // Kept apart from the `time` of the timer, which shrinks to 0 while this value survives.
  const [duration, setDuration] = useState(convertTimeToSeconds('00:00:30'));
  const { time, setTimer, isRunning, isPaused, start, pause, resume, reset } = useTimer('down');
  // React applies both updates in one render, so the timer starts counting from the full duration.
  // With `start` alone it would go on from where the last countdown ended.
  const begin = () => {
    setTimer(duration);
    start();
  };
  return (
    <>
      {isRunning ? <Time time={time} /> : <ChooseTime time={duration} onChange={setDuration} />}
      <View style={styles.quick}>
        {!isRunning && (
          <CustomSelect
            placeholder="快捷设置"
            data={PRESETS}
            onValueChange={(text) => setDuration(convertTimeToSeconds(text))}
            placeholderTextColor={colors.WHITE}
            width={160}
            height={44}
            borderColor={colors.MIDDLEGREEN}
            style={styles.select}
          />
        )}
      </View>
      <Controls
        isRunning={isRunning}
        isPaused={isPaused}
        start={begin}
        {...{ pause, resume, reset }}
        pauseText="暂停"
        resetText="返回"
      />
    </>
  );
}

const styles = StyleSheet.create({
  // The same height while the time runs, so that no button moves under the finger.
  quick: { ...baseStyles.column_hc, height: 68 },
  select: { backgroundColor: colors.DARK },
});
