import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

type OnScroll = (event: NativeSyntheticEvent<NativeScrollEvent>) => void;

/**
 * Drops scroll events of hidden views. Browsers report the end of a scroll late: if another screen covers the view by
 * then, its size is 0, and a list would go back to its first rows.
 */
export const ignoreWhenHidden =
  (onScroll?: OnScroll): OnScroll =>
  (event) => {
    if (event.nativeEvent.layoutMeasurement.width) onScroll?.(event);
  };
