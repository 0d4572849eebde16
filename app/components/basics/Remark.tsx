/*
 * Shows a text in a tinted box with a coloured bar down its left side.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Desc } from './Text';

/** A highlighted note for the user. */
export const Remark = ({ text }: { text: string }) => (
  <View style={styles.box}>
    <Desc text={text} style={styles.text} />
  </View>
);

/**
 * Only the left border has a width, so `borderColor` shows on that side alone.
 */
const styles = StyleSheet.create({
  box: {
    padding: 10,
    borderLeftWidth: 4,
    borderRadius: sizes.SmallRadius,
    borderColor: colors.YELLOW,
    backgroundColor: colors.BROWN,
  },
  text: { color: colors.LIGHTBLACK },
});
