import { Platform } from 'react-native';

/** Keeps touches from bubbling to the row or page around a control. */
export const stopTouchPropagation = {
  onStartShouldSetResponder: () => true,
  ...(Platform.OS === 'web' && { onClick: (event: Event) => event.stopPropagation() }),
};
