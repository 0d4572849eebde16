/*
 * Sets the size, line height and colour of the app's text in three components. The caller's style
 * comes after the defaults and can override them.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';

type TextProps = { style?: StyleProp<TextStyle>; numberOfLines?: number; onPress?: () => void };

/** The three levels of text. Everything that the app writes is one of them, or a `Text` inside one. */
export const MainTitle = ({ title, style, ...rest }: TextProps & { title?: string }) => (
  <Text style={[styles.main, style]} {...rest}>
    {title}
  </Text>
);

export const Title = ({ title, style, ...rest }: TextProps & { title?: string }) => (
  <Text style={[styles.title, style]} {...rest}>
    {title}
  </Text>
);

export function Desc({
  text,
  style,
  emptyHide = true,
  ...rest
}: TextProps & { text?: string | number; emptyHide?: boolean }) {
  // The number 0 counts as a text and is shown; undefined and the empty string hide the line. With
  // emptyHide off, the Text element is rendered even then, with nothing in it.
  if (emptyHide && (text === undefined || text === '')) return null;
  return (
    <Text style={[styles.desc, style]} {...rest}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  main: { fontSize: sizes.MainTitleFont, lineHeight: 24, fontWeight: '600', color: colors.LIGHTBLACK },
  title: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.LIGHTBLACK },
  desc: { fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.PLACEHOLDER },
});
