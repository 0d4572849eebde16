import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';

type LineSeparatorProps = {
  /** an upright line between groups that stand side by side */
  group?: boolean;
  style?: StyleProp<ViewStyle>;
};

export const LineSeparator = ({ group = false, style }: LineSeparatorProps) => (
  <View style={[group ? styles.upright : styles.level, style]} />
);

type DashLineProps = { color?: ColorValue; lineWidth?: number; style?: StyleProp<ViewStyle> };

/** Phones draw dashes only around a whole box, so all of it but the upper edge is cut off. */
export const DashLine = ({ color = 'black', lineWidth = 1, style }: DashLineProps) => (
  <View style={[{ height: lineWidth, overflow: 'hidden' }, style]}>
    <View style={{ height: lineWidth * 2, borderWidth: lineWidth, borderStyle: 'dashed', borderColor: color }} />
  </View>
);

const styles = StyleSheet.create({
  level: { height: 1, backgroundColor: colors.GRAY },
  upright: { width: 1, height: 30, backgroundColor: colors.GRAY },
});
