/*
 * Two ways to show a short text: in a thin frame, or after a coloured dot. Neither reacts to
 * presses.
 */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc } from './Text';

/**
 * Both styles come after the built-in ones, so callers can replace the frame's and the text's
 * colours.
 */
type TagProps = { text?: string; style?: StyleProp<ViewStyle>; textStyle?: StyleProp<TextStyle> };

/** A small framed label, such as "已发布". */
export const Tag = ({ text, style, textStyle }: TagProps) => (
  <View style={[styles.frame, style]}>
    <Desc text={text} numberOfLines={1} style={[styles.text, textStyle]} />
  </View>
);

/**
 * `color` fills only the dot; without it the dot is invisible but keeps its space. The name is
 * coloured through `textStyle`.
 */
type DotProps = { text?: string; color?: string; textStyle?: StyleProp<TextStyle> };

/** A status: a dot in its colour, then its name. */
export const Dot = ({ text, color, textStyle }: DotProps) => (
  <View style={styles.status}>
    <View style={[styles.dot, { backgroundColor: color }]} />
    <Desc text={text} style={textStyle} />
  </View>
);

/**
 * `alignSelf` keeps the frame from stretching across its parent, and `maxWidth` makes a long text
 * end within it.
 */
const styles = StyleSheet.create({
  frame: {
    alignSelf: 'center',
    maxWidth: '100%',
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: sizes.SmallRadius,
    borderColor: colors.BLUE,
  },
  text: { fontSize: 12, lineHeight: 18, color: colors.BLUE },
  status: { ...baseStyles.row_vc, gap: 6 },
  dot: { width: 6, height: 6, borderRadius: 3 },
});
