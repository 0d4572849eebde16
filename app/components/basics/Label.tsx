/*
 * Three small one-line tags on a row of text or a list entry: two that only show something and one
 * that can be pressed. The first two let touches pass to what lies behind them, while the link
 * handles its own. Their look is built from shared base styles, with the variants listed later so
 * that they win.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon } from '../pictures/AppIcon';
import { CustomPressable } from './CustomPressable';
import { Desc } from './Text';

type LabelProps = {
  text?: string;
  /** highlighted, for types and staff roles */
  tinted?: boolean;
};

/** A small label that can't be pressed. */
export const Label = ({ text, tinted = false }: LabelProps) => (
  <View style={[styles.label, styles.still, tinted && styles.tinted]}>
    <Desc text={text} numberOfLines={1} style={[styles.word, tinted && styles.tintedWord]} />
  </View>
);

/** A label that opens another screen. */
export const LinkTag = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <CustomPressable
    style={[styles.label, styles.link]}
    hitSlop={{ top: 13, bottom: 13, left: 4, right: 4 }}
    onPress={onPress}
  >
    <Desc text={text} numberOfLines={1} style={[styles.word, styles.linkWord]} />
    <AppIcon.right size={10} color={colors.BLUE} />
  </CustomPressable>
);

/**
 * `color` must be a hex colour of six digits, because "26" is appended as its opacity: "#FF0000"
 * becomes "#FF000026", about 15 percent, behind a dot in the full colour.
 */
type StateTagProps = { text: string; color: string };

/** A coloured dot and the name of a state. */
export const StateTag = ({ text, color }: StateTagProps) => (
  <View style={[styles.state, styles.still, { backgroundColor: `${color}26` }]}>
    <View style={[styles.dot, { backgroundColor: color }]} />
    <Desc text={text} numberOfLines={1} style={[styles.word, styles.stateWord]} />
  </View>
);

/**
 * The height of 20 and the link's 13 above and below make a touch area 46 high, so change them
 * together. `flexShrink` on both box and word lets a long text be cut off instead of pushing its
 * neighbours away.
 */
const styles = StyleSheet.create({
  label: {
    ...baseStyles.row_vc,
    flexShrink: 1,
    height: 20,
    paddingHorizontal: 6,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.LIGHTGRAY,
  },
  // Lets presses through to the row below.
  still: { pointerEvents: 'none' },
  word: { flexShrink: 1, fontSize: 12, lineHeight: 18 },
  tinted: { backgroundColor: colors.LIGHT4BLUE },
  tintedWord: { color: colors.DEEPBLUE },
  link: { gap: 1, borderWidth: 1, borderColor: colors.BLUE, backgroundColor: colors.WHITE },
  linkWord: { color: colors.BLUE },
  state: { ...baseStyles.row_vc, gap: 6, height: 22, paddingHorizontal: 8, borderRadius: 11 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  stateWord: { color: colors.LIGHTBLACK },
});
