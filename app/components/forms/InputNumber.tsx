import { type ReactNode, useState } from 'react';
import type { ColorValue, StyleProp, TextStyle } from 'react-native';
import { colors } from '#/assets/theme';
import { toast_info } from '#/feedback/toast';
import type { Measure } from '../basics/measures';
import { CustomInput } from './CustomInput';

type InputNumberProps = {
  value?: string | null;
  min?: number;
  max?: number;
  /** decimal places */
  precision?: number;
  onChange?: (value: number) => void;
  /** for fields that may stay empty, such as a score */
  onEmpty?: () => void;
  width?: Measure;
  height?: Measure;
  fontSize?: number;
  color?: ColorValue;
  borderColor?: ColorValue;
  /** drawn inside the field, at its right end */
  extra?: ReactNode;
  disabled?: boolean;
  placeholder?: string;
  textStyle?: StyleProp<TextStyle>;
  'aria-label'?: string;
};

const { MIN_SAFE_INTEGER, MAX_SAFE_INTEGER } = Number;

/** Rounds halves away from zero. */
function round(value: number, precision: number) {
  const factor = 10 ** precision;
  return (Math.sign(value) * Math.round(Number((Math.abs(value) * factor).toPrecision(16)))) / factor;
}

/**
 * Reports the typed number, limited to `min` and `max` with a toast. An empty field counts as `min`, unless there is an
 * `onEmpty`.
 */
export function InputNumber({
  value,
  min = MIN_SAFE_INTEGER,
  max = MAX_SAFE_INTEGER,
  precision = 0,
  onChange = () => {},
  onEmpty,
  width = '120px',
  height = '36px',
  color = colors.BLACK,
  borderColor = colors.PLACEHOLDER,
  extra,
  disabled = false,
  ...rest
}: InputNumberProps) {
  // Keeps incomplete text until the field is left: else "7.5" would become 75, and typing 7 into an emptied field 17.
  const [unfinished, setUnfinished] = useState<{ text: string; number: number }>();
  const onChangeText = (text: string) => {
    const typed = Number.parseFloat(text);
    if (typed > max) toast_info(`不能大于${max}`);
    if (typed < min) toast_info(`不能小于${min}`);
    const number = round(Number.isNaN(typed) ? min : Math.min(max, Math.max(min, typed)), precision);
    setUnfinished(text === '' || text.endsWith('.') ? { text, number } : undefined);
    if (Number.isNaN(typed) && onEmpty) onEmpty();
    else onChange(number);
  };
  return (
    <CustomInput
      value={unfinished?.number === Number(value) ? unfinished.text : (value ?? '')}
      onChangeText={onChangeText}
      onBlur={() => setUnfinished(undefined)}
      keyboardType="number-pad"
      selectTextOnFocus
      textAlign="center"
      width={width}
      height={height}
      color={color}
      borderColor={borderColor}
      InputRightElement={extra}
      isDisabled={disabled}
      {...rest}
    />
  );
}
