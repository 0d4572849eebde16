import { BackHandler } from 'react-native';

/** Calls back when the phone's back key is pressed; the handler returns true if it has handled the press. */
export function onBackKey(handler: () => boolean) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
