import { useContext } from 'react';
import { Switch as PlatformSwitch, Pressable, StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { keepTouch } from '../basics/keepTouch';
import { FieldName } from './FieldName';
import { Locked } from './Locked';

type SwitchProps = {
  isChecked?: boolean;
  onValueChange?: (isChecked: boolean) => void;
  isDisabled?: boolean;
  'aria-label'?: string;
};

/** React Native's web layer has names of its own for the colours of a switch that is on. */
const BROWSER = { activeThumbColor: colors.WHITE, activeTrackColor: colors.BLUE };

/** It is small, so the touch around it counts too. */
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
        {...keepTouch}
        {...BROWSER}
        {...rest}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({ around: { margin: -12, padding: 12 } });
