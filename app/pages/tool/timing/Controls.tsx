import { StyleSheet, View } from 'react-native';
import { ClassButton } from '#/components';

type ControlsProps = {
  isRunning: boolean;
  isPaused: boolean;
  start: () => void;
  pause: () => void;
  resume: () => void;
  back: () => void;
  /** what the buttons that halt and end the count are called */
  halt: string;
  leave: string;
};

export const Controls = ({ isRunning, isPaused, start, pause, resume, back, halt, leave }: ControlsProps) => (
  <View style={styles.buttons}>
    {!isRunning && <ClassButton text="启动" onPress={start} />}
    {isRunning &&
      (isPaused ? <ClassButton text="继续" onPress={resume} /> : <ClassButton text={halt} onPress={pause} />)}
    {isRunning && <ClassButton ghost text={leave} onPress={back} />}
  </View>
);

// As high in every state: nothing jumps under the finger.
const styles = StyleSheet.create({ buttons: { height: 152 } });
