/*
 * Covers the whole screen with a dark layer around the given content and puts a round close button
 * in its top right corner; the button and the layer itself report through the same `onClose`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { IconButton, Layer } from '#/components';

type DarkLayerProps = { label: string; onClose: () => void; children: ReactNode };

/** A full-screen layer with a close button. */
export function DarkLayer({ label, onClose, children }: DarkLayerProps) {
  // The button is positioned absolutely, so the inset must be added by hand: with an inset of 44
  // it sits at 56, below the status bar.
  const { top } = useSafeAreaInsets();
  return (
    <Layer open place="free" label={label} onClose={onClose}>
      <View style={styles.page}>
        {children}
        <IconButton
          icon="close"
          label="关闭"
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={[styles.close, { top: top + 12 }]}
          onPress={onClose}
        />
      </View>
    </Layer>
  );
}

/**
 * The radius is half of the equal width and height, which makes the button a circle. Being
 * absolute, it takes no room from the content and lies over it, as it is rendered last.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.DARK },
  close: {
    ...baseStyles.row_hc_vc,
    position: 'absolute',
    right: 12,
    width: sizes.Touch,
    height: sizes.Touch,
    borderRadius: sizes.Touch / 2,
    backgroundColor: colors.DARKBLUE,
  },
});
