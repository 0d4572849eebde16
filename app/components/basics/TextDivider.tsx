/*
 * Draws a row of line, optional icon, text and line. The two lines share equally what width the
 * icon and the text leave over, and the text may shrink, so a long one wraps instead of pushing
 * the second line out of the row.
 */
import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';

type TextDividerProps = {
  text: string;
  textStyle?: StyleProp<TextStyle>;
  /** stands before the text */
  icon?: ReactNode;
  /** of the line */
  color?: ColorValue;
};

/** A divider with text in its middle, for dark pages. */
export const TextDivider = ({ text, textStyle, icon, color = colors.DARKBLUE }: TextDividerProps) => (
  <View style={styles.row}>
    <View style={[styles.line, { backgroundColor: color }]} />
    {icon}
    <Text style={[styles.text, textStyle]}>{text}</Text>
    <View style={[styles.line, { backgroundColor: color }]} />
  </View>
);

const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, gap: 12 },
  line: { flex: 1, height: 1 },
  text: {
    flexShrink: 1,
    fontSize: sizes.MainTitleFont,
    textAlign: 'center',
    color: colors.WHITE,
  },
});
