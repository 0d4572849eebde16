/*
 * Draws a white card with a heading line of blue bar, title and optional control above the given
 * children. The title is also provided through the `FieldName` context, so a `Switch` inside takes
 * it as its label unless it has its own or something nearer provides another.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { MainTitle } from '../basics/Text';
import { FieldName } from './FieldName';

type SectionCardProps = {
  title: string;
  /** stands at the title's right */
  control?: ReactNode;
  children?: ReactNode;
};

/** A part of a page, under its title. */
export const SectionCard = ({ title, control, children }: SectionCardProps) => (
  <FieldName value={title}>
    <View style={styles.card}>
      <View style={styles.line}>
        <View style={styles.bar} />
        <MainTitle title={title} style={styles.title} />
        {control}
      </View>
      {children}
    </View>
  </FieldName>
);

/**
 * In the heading line, the title's `flex: 1` takes the width that is left and so pushes the
 * control to the right edge.
 */
const styles = StyleSheet.create({
  card: {
    gap: sizes.WarpInItemLineDistance,
    padding: sizes.WarpRowDistance,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
  },
  line: { ...baseStyles.row_vc, gap: 8, minHeight: 32 },
  bar: { width: 4, height: 16, borderRadius: 2, backgroundColor: colors.BLUE },
  title: { flex: 1 },
});
