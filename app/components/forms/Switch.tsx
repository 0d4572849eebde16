import { useContext } from 'react';
import { Switch as PlatformSwitch } from 'react-native';
import { colors } from '#/assets/theme';
import { keepTouch } from '../basics/keepTouch';
import { FieldName } from './FieldName';

type SwitchProps = {
  isChecked?: boolean;
  onValueChange?: (isChecked: boolean) => void;
  isDisabled?: boolean;
  'aria-label'?: string;
};

/** React Native's web layer has names of its own for the colours of a switch that is on. */
const BROWSER = { activeThumbColor: colors.WHITE, activeTrackColor: colors.BLUE };

export const Switch = ({ isChecked = false, isDisabled = false, ...rest }: SwitchProps) => (
  <PlatformSwitch
    value={isChecked}
    disabled={isDisabled}
    thumbColor={colors.WHITE}
    trackColor={{ false: colors.LimitGRAY, true: colors.BLUE }}
    aria-label={useContext(FieldName)}
    {...keepTouch}
    {...BROWSER}
    {...rest}
  />
);
