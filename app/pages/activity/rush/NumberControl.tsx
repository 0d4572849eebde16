/*
 * Shows a number between a minus and a plus button, where it can also be typed. The component
 * holds no value itself: it reports a change through onChange, and the parent has to pass the new
 * value back.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, InputNumber, MainTitle } from '#/components';
import { toast_info } from '#/feedback/toast';

type NumberControlProps = {
  /** 0 stands for no limit */
  value: number;
  /**
   * A minimum of 0 lets the minus button reach "no limit", where text replaces the input and only
   * the plus button leads back to a number.
   */
  min: number;
  max?: number;
  /** says why there can't be more */
  maxToast?: string;
  onChange: (value: number) => void;
};

/** A number that is set in steps or typed, on a dark page. */
export function NumberControl({ value, min, max = 10, maxToast, onChange }: NumberControlProps) {
  const more = () => {
    // At the maximum, a press changes nothing and gives the reason, if there is one.
    if (value < max) onChange(value + 1);
    else if (maxToast) toast_info(maxToast);
  };
  // `isEnd` only turns the button gray. It can still be pressed, so the handlers check the limits
  // themselves.
  const step = (text: string, label: string, isEnd: boolean, onPress: () => void) => (
    <Button
      text={text}
      aria-label={label}
      type={isEnd ? BUTTON_TYPE.GRAY : BUTTON_TYPE.DEEPBLUE}
      size={SIGN}
      style={styles.button}
      textStyle={styles.bold}
      allowsRapidTaps
      onPress={onPress}
    />
  );
  return (
    <View style={styles.row}>
      {step('-', '减少', value <= min, () => value > min && onChange(value - 1))}
      <View style={styles.value}>
        {value === 0 ? (
          <MainTitle title="不限制" style={styles.unlimited} />
        ) : (
          <InputNumber
            value={String(value)}
            min={min}
            max={max}
            width="100%"
            height="44px"
            fontSize={28}
            color={colors.WHITE}
            borderColor={colors.DARK}
            textStyle={styles.bold}
            aria-label="数量"
            onChange={onChange}
          />
        )}
      </View>
      {step('+', '增加', value >= max, more)}
    </View>
  );
}

/**
 * Declared after its use, which works because `step` reads it only during rendering, when the
 * module has been evaluated.
 */
const SIGN = { height: sizes.Touch, fontSize: 24 };
const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, width: 164 },
  button: { width: sizes.Touch },
  bold: { fontWeight: 'bold' },
  value: { flex: 1, alignItems: 'center' },
  unlimited: { fontSize: 18, color: colors.WHITE },
});
