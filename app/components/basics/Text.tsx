/*
 * Shows a string or number as text in one of three sizes. The exported components only pick a base
 * style and put the caller's style after it, so that the caller's values win. All of them hand
 * over to one base component, which decides whether anything is rendered and makes the text
 * pressable by touch and keyboard.
 */
import { type StyleProp, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { keyboardPressProps } from './keyboardPressProps';

type BaseTextProps = Omit<TextProps, 'style' | 'children' | 'onPress'> & {
  style?: StyleProp<TextStyle>;
  onPress?: () => void;
  /** false reserves the line of an empty text */
  emptyHide?: boolean;
};

function BaseText({ text, emptyHide = true, onPress, ...rest }: BaseTextProps & { text?: string | number }) {
  // Compares with each empty value, since a plain falsy test would also hide the number 0. A text
  // of spaces isn't empty either.
  if (emptyHide && (text === undefined || text === null || text === '')) return null;
  return (
    <Text {...(onPress && { role: 'button', onPress: () => onPress() })} {...keyboardPressProps(onPress)} {...rest}>
      {text}
    </Text>
  );
}

type TitleProps = BaseTextProps & { title?: string | number };

/** The three usual text styles. */
export const MainTitle = ({ title, style, ...rest }: TitleProps) => (
  <BaseText text={title} style={[styles.main, style]} {...rest} />
);

export const Title = ({ title, style, ...rest }: TitleProps) => (
  <BaseText text={title} style={[styles.title, style]} {...rest} />
);

export const Desc = ({ text, style, ...rest }: BaseTextProps & { text?: string | number }) => (
  <BaseText text={text} style={[styles.desc, style]} {...rest} />
);

const styles = StyleSheet.create({
  main: { fontSize: sizes.MainTitleFont, lineHeight: 24, fontWeight: 'bold', color: colors.BLACK },
  title: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.LIGHTBLACK },
  desc: { fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.MIDDLEBLACK },
});
