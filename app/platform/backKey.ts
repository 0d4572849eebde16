import { BackHandler } from 'react-native';

/** Calls back when the phone's back key is pressed; true means that the press has been used. */
export function onBackKey(handler: () => boolean) {
  const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
  return () => subscription.remove();
}
