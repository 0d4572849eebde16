import { Platform } from 'react-native';

/** Keeps a touch with the control: browsers would hand it on to the row or the page that the control stands in. */
export const keepTouch = {
  onStartShouldSetResponder: () => true,
  ...(Platform.OS === 'web' && { onClick: (event: Event) => event.stopPropagation() }),
};
