/*
 * Puts its children into a white panel with rounded upper corners at the bottom of a `Layer`. The
 * caller owns the open state; `onClose` merely asks it to close.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors, sizes } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { Layer } from './Layer';

type SheetProps = {
  open: boolean;
  onClose: () => void;
  label: string;
  dim?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A panel that slides up from the bottom: options, the date picker, the keypad. */
export function Sheet({ open, onClose, label, dim, style, children }: SheetProps) {
  const { bottom } = useSafeAreaInsets();
  // On a height of 800, the panel ends at 640. The caller's `style` comes last, so it can override
  // this limit and the bottom inset.
  const { height } = useAppSize();
  return (
    <Layer open={open} onClose={onClose} place="bottom" label={label} dim={dim}>
      <View style={[styles.panel, { maxHeight: height * 0.8, paddingBottom: bottom }, style]}>{children}</View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  panel: {
    borderTopLeftRadius: sizes.BigRadius,
    borderTopRightRadius: sizes.BigRadius,
    backgroundColor: colors.WHITE,
    overflow: 'hidden',
  },
});
