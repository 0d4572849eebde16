/*
 * Draws a horizontal bar filled to a given percentage, and reports the same value to screen
 * readers.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';

type ProgressViewProps = { percent?: number; style?: StyleProp<ViewStyle>; progressStyle?: StyleProp<ViewStyle> };

/**
 * `percent` runs from 0 to 100 and is cut, not rounded, to two decimals: 99.999 gives 99.99, so
 * only 100 or more fills the bar. Negative values give 0.
 */
export function ProgressView({ percent = 0, style, progressStyle }: ProgressViewProps) {
  // 0 of 0 is NaN, which shows an empty bar.
  const share = Number.isFinite(percent) ? Math.min(100, Math.max(0, Math.floor(percent * 100) / 100)) : 0;
  return (
    <View style={[styles.track, style]} role="progressbar" aria-valuemin={0} aria-valuemax={100} aria-valuenow={share}>
      <View style={[styles.fill, { width: `${share}%` }, progressStyle]} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { borderRadius: 12, backgroundColor: colors.WHITE, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 12, backgroundColor: colors.YELLOW },
});
