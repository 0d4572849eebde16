import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { transSecondToHms, transSecondToMillMs } from '#/domain/dates';
import { useCountdown } from '../hooks/useCountdown';

type CountdownProps = {
  /** read once, when the countdown appears */
  time?: number;
  onEnd?: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

const Digits = ({ text, style, textStyle }: CountdownProps & { text: string }) => (
  <View style={[baseStyles.row_hc_vc, style]} role="timer">
    <Text style={[styles.digits, textStyle]}>{text}</Text>
  </View>
);

/** Counts whole seconds down. */
export function TimeCountdown({ time = 0, onEnd = () => {}, ...rest }: CountdownProps) {
  const remaining = useCountdown(time * 1000, 1000, onEnd);
  return <Digits text={transSecondToHms(remaining / 1000)} {...rest} />;
}

/** Counts milliseconds down, and shows tenths of a second. */
export function TimeMillCountdown({ time = 0, onEnd = () => {}, ...rest }: CountdownProps) {
  return <Digits text={transSecondToMillMs(useCountdown(time, 100, onEnd))} {...rest} />;
}

const styles = StyleSheet.create({
  // Digits of equal width keep the text from jumping.
  digits: { fontSize: 32, fontWeight: '600', color: colors.RED, fontVariant: ['tabular-nums'] },
});
