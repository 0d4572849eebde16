import { type StyleProp, StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { pressKeys } from './pressKeys';

type WordsProps = Omit<TextProps, 'style' | 'children' | 'onPress'> & {
  style?: StyleProp<TextStyle>;
  onPress?: () => void;
  /** false keeps the place of an empty text */
  emptyHide?: boolean;
};

function Words({ text, emptyHide = true, onPress, ...rest }: WordsProps & { text?: string | number }) {
  if (emptyHide && (text === undefined || text === null || text === '')) return null;
  return (
    <Text {...(onPress && { role: 'button', onPress: () => onPress() })} {...pressKeys(onPress)} {...rest}>
      {text}
    </Text>
  );
}

type TitleProps = WordsProps & { title?: string | number };

/** The three levels of text. Everything that the app writes is one of them, or a `Text` inside one. */
export const MainTitle = ({ title, style, ...rest }: TitleProps) => (
  <Words text={title} style={[styles.main, style]} {...rest} />
);

export const Title = ({ title, style, ...rest }: TitleProps) => (
  <Words text={title} style={[styles.title, style]} {...rest} />
);

export const Desc = ({ text, style, ...rest }: WordsProps & { text?: string | number }) => (
  <Words text={text} style={[styles.desc, style]} {...rest} />
);

const styles = StyleSheet.create({
  main: { fontSize: sizes.MainTitleFont, lineHeight: 24, fontWeight: 'bold', color: colors.BLACK },
  title: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.LIGHTBLACK },
  desc: { fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.MIDDLEBLACK },
});
