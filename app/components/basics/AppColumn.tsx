import { type ReactNode, useSyncExternalStore } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { isPhone } from '#/platform/device';
import { isFullScreen, onFullScreenChange } from '#/platform/fullScreen';
import { browserOnly } from './browserOnly';

const MAX_WIDTH = 480;
/** On desktops the app keeps the width of a phone. */
const isDesktop = Platform.OS === 'web' && !isPhone;

/**
 * The app's size, and its offset from the window's left edge. Use it instead of `useWindowDimensions`: on a desktop the
 * app is narrower than its window.
 */
export function useAppSize() {
  const window = useWindowDimensions();
  const fullScreen = useSyncExternalStore(onFullScreenChange, isFullScreen);
  const width = isDesktop && !fullScreen ? Math.min(window.width, MAX_WIDTH) : window.width;
  const { height } = window;
  return { width, height, left: (window.width - width) / 2, isLow: height < sizes.LowScreen };
}

/** Wraps the whole app, including dialogs and toasts. */
export function AppColumn({ children }: { children: ReactNode }) {
  const { width } = useAppSize();
  if (Platform.OS !== 'web') return children;
  return (
    <View style={styles.desk}>
      <View style={[styles.column, { width }]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  desk: { flex: 1, alignItems: 'center', backgroundColor: colors.GRAY },
  column: {
    flex: 1,
    // With `hidden`, focusing a field could still scroll the whole app.
    ...browserOnly({ overflow: 'clip' }),
    boxShadow: `0 0 0 1px ${colors.LimitGRAY}`,
  },
});
