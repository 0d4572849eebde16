/*
 * Draws a count bubble and a dot, each on its own condition, after the children in one wrapping
 * view. With children, both are positioned absolutely and take up no space; without them, they
 * stay in the normal flow.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { underWhite } from '#/assets/contrast';
import { baseStyles, colors } from '#/assets/theme';

type BadgeProps = {
  number?: number;
  /** shows 100 and more as "99+" */
  limit?: boolean;
  dot?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A count, a red dot or both, over the upper right corner of its children, or inline without children. */
export function Badge({ number = 0, limit = true, dot = false, style, children }: BadgeProps) {
  const text = limit && number >= 100 ? '99+' : String(number);
  // Adds 5 for each character after the first, up to 15: "7" gets a minimum width of 20, "99+" one
  // of 30. The right offset grows equally, from -15 to -25, so the left edge stays in place and
  // longer counts extend outwards.
  const extraWidth = 5 * Math.min(3, text.length - 1);
  const isOverlay = children != null;
  return (
    <View style={style}>
      {children}
      {number !== 0 && (
        <View
          style={[
            styles.bubble,
            { minWidth: 20 + extraWidth },
            isOverlay && [styles.corner, { right: -15 - extraWidth }],
          ]}
        >
          <Text style={styles.number}>{text}</Text>
        </View>
      )}
      {dot && <View style={[styles.dot, isOverlay && styles.dotCorner]} role="img" aria-label="未读" />}
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: { ...baseStyles.row_hc_vc, paddingHorizontal: 2, borderRadius: 8, backgroundColor: underWhite(colors.RED) },
  corner: { position: 'absolute', top: -8 },
  number: { fontSize: 10, lineHeight: 14, color: colors.WHITE },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.RED },
  dotCorner: { position: 'absolute', top: -4, right: -4 },
});
