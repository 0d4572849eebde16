/*
 * Lays out the demo controls: `Section` puts a title above a white box, and `Wrap` can be used
 * inside that box for controls that should flow side by side.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc } from '#/components';

type SectionProps = { title: string; style?: StyleProp<ViewStyle>; children: ReactNode };

/** One control, or a few that belong together, under their names. */
export const Section = ({ title, style, children }: SectionProps) => (
  <View style={styles.section}>
    <Desc text={title} />
    <View style={[styles.box, style]}>{children}</View>
  </View>
);

/**
 * Children continue on a new line when the row is full, with the same gap of 12 as in the box.
 */
export const Wrap = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

const styles = StyleSheet.create({
  section: { gap: 4, marginBottom: sizes.WarpInColumnDistance },
  box: { gap: 12, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  row: { ...baseStyles.row_vc, flexWrap: 'wrap', gap: 12 },
});
