import { useContext } from 'react';
import { Switch as PlatformSwitch, Pressable, StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { stopTouchPropagation } from '../basics/stopTouchPropagation';
import { FieldName } from './FieldName';
import { Locked } from './Locked';

type SwitchProps = {
  isChecked?: boolean;
  onValueChange?: (isChecked: boolean) => void;
  isDisabled?: boolean;
  'aria-label'?: string;
};

/** On the web, React Native has its own props for the colours of a switch that is on. */
const WEB_COLORS = { activeThumbColor: colors.WHITE, activeTrackColor: colors.BLUE };

/** The area around the small switch toggles it, too. */
export function Switch({ isChecked = false, isDisabled = false, onValueChange, ...rest }: SwitchProps) {
  const disabled = useContext(Locked) || isDisabled;
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      disabled={disabled}
      style={styles.around}
      onPress={() => onValueChange?.(!isChecked)}
    >
      <PlatformSwitch
        value={isChecked}
        disabled={disabled}
        onValueChange={onValueChange}
        thumbColor={colors.WHITE}
        trackColor={{ false: colors.LimitGRAY, true: colors.BLUE }}
        aria-label={useContext(FieldName)}
        {...stopTouchPropagation}
        {...WEB_COLORS}
        {...rest}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({ around: { margin: -12, padding: 12 } });
