/*
 * Puts a minus and a plus button around an `InputNumber`, so a count can be stepped or typed. All
 * three report through the same `onValueChange` and keep no count themselves, so the parent must
 * pass the new count back. The two exported components differ in the border colour of the field
 * and in whether they can be disabled.
 */
import { memo } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { touchSlop } from '../basics/touchSlop';
import { InputNumber } from './InputNumber';

type StepperProps = {
  count?: number;
  minCount?: number;
  maxCount?: number;
  onValueChange?: (count: number) => void;
  style?: StyleProp<ViewStyle>;
};

function Stepper({
  count = 1,
  minCount = 1,
  maxCount = 10,
  onValueChange = () => {},
  style,
  disabled = false,
  borderColor,
}: StepperProps & { disabled?: boolean; borderColor?: ColorValue }) {
  // Builds either button. `allowed` is separate from `limit` so that a count outside the range can
  // still step back towards it: with count 0 and minimum 1, minus is disabled while plus reports
  // 1.
  const step = (text: string, name: string, limit: number, allowed: boolean, next: number) => (
    <Button
      text={text}
      aria-label={name}
      ghost
      type={disabled || count === limit ? BUTTON_TYPE.GRAY : BUTTON_TYPE.PRIMARY}
      disabled={disabled || !allowed}
      style={styles.button}
      hitSlop={touchSlop(36)}
      allowsRapidTaps
      textStyle={styles.sign}
      onPress={() => onValueChange(next)}
    />
  );
  return (
    <View style={[styles.row, style]}>
      {step('-', '减少', minCount, count > minCount, count - 1)}
      <View style={styles.field}>
        <InputNumber
          width="100%"
          min={minCount}
          max={maxCount}
          value={String(count)}
          onChange={onValueChange}
          disabled={disabled}
          borderColor={borderColor}
          aria-label="数量"
        />
      </View>
      {step('+', '增加', maxCount, count < maxCount, count + 1)}
    </View>
  );
}

export const CustomStepper = memo((props: StepperProps) => <Stepper {...props} borderColor={colors.BLUE} />);

/**
 * Passes no border colour, so the field falls back to the default of `InputNumber`.
 */
export const NumberControlGrid = memo((props: StepperProps & { disabled?: boolean }) => <Stepper {...props} />);

/**
 * The button size matches the 36 given to `touchSlop` above; change both together.
 */
const styles = StyleSheet.create({
  row: baseStyles.row_hc_vc,
  button: { width: 36, height: 36 },
  sign: { fontSize: 20, lineHeight: 24, fontWeight: 'bold' },
  field: { flex: 1, marginHorizontal: sizes.WarpInTextLineDistance },
});
