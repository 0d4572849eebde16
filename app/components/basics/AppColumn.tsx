import { type ReactNode, useSyncExternalStore } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { isPhone } from '#/platform/device';
import { isFullScreen, onFullScreen } from '#/platform/fullScreen';
import { browserOnly } from './browserOnly';

const WIDEST = 480;
/** On a desk the app is as wide as a phone, whatever the window. */
const onDesk = Platform.OS === 'web' && !isPhone;

/** The room that the app has, and how far it stands from the window's left edge. Whatever needs a size takes it here. */
export function useAppSize() {
  const window = useWindowDimensions();
  const fullScreen = useSyncExternalStore(onFullScreen, isFullScreen);
  const width = onDesk && !fullScreen ? Math.min(window.width, WIDEST) : window.width;
  const { height } = window;
  return { width, height, left: (window.width - width) / 2, isLow: height < sizes.LowScreen };
}

/** Holds the whole app, with all that lies above its screens. */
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
    // What is only hidden can still be scrolled to: a field that gets the focus would move the whole app.
    ...browserOnly({ overflow: 'clip' }),
    boxShadow: `0 0 0 1px ${colors.LimitGRAY}`,
  },
});
