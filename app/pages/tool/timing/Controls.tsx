/*
 * Picks the buttons that fit the state of a timer: start when idle, otherwise pause or resume
 * together with reset.
 */
import { StyleSheet, View } from 'react-native';
import { ClassButton } from '#/components';

type ControlsProps = {
  /**
   * Stays true during a pause, which is why reset is still offered then. `isPaused` only matters
   * while this is true.
   */
  isRunning: boolean;
  isPaused: boolean;
  start: () => void;
  pause: () => void;
  resume: () => void;
  reset: () => void;
  pauseText: string;
  resetText: string;
};

export const Controls = ({ isRunning, isPaused, start, pause, resume, reset, pauseText, resetText }: ControlsProps) => (
  <View style={styles.buttons}>
    {!isRunning && <ClassButton text="启动" onPress={start} />}
    {isRunning &&
      (isPaused ? <ClassButton text="继续" onPress={resume} /> : <ClassButton text={pauseText} onPress={pause} />)}
    {isRunning && <ClassButton ghost text={resetText} onPress={reset} />}
  </View>
);

// The same height in every state, so that no button moves under the finger.
const styles = StyleSheet.create({ buttons: { height: 152 } });
