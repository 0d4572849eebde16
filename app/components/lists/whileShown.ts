import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

type OnScroll = (event: NativeSyntheticEvent<NativeScrollEvent>) => void;

/**
 * Browsers tell a moment late that scrolling has ended. If another screen covers the view by then, nothing there has a size
 * or place: a list would go back to its first rows, and show none where it stands.
 */
export const whileShown =
  (tell?: OnScroll): OnScroll =>
  (event) => {
    if (event.nativeEvent.layoutMeasurement.width) tell?.(event);
  };
