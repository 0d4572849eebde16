import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button } from './Button';

/** A page's actions, as `BarButton`s; the main one stands at the right. */
export function BottomBar({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={styles.bar}>
      {children}
      {/* The page ends above the safe area; the bar's white goes on to the edge of the screen. */}
      <View style={[styles.below, { height: bottom }]} />
    </View>
  );
}

export const BarButton = ({ style, ...rest }: ComponentProps<typeof Button>) => (
  <Button size={BUTTON_SIZE.TALL} style={[styles.button, style]} {...rest} />
);

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: sizes.WarpRowDistance,
    paddingVertical: 6,
    borderTopWidth: 1,
    borderColor: colors.GRAY,
    backgroundColor: colors.WHITE,
  },
  below: { position: 'absolute', top: '100%', left: 0, right: 0, backgroundColor: colors.WHITE },
  button: { flex: 1 },
});
