import * as ScreenOrientation from 'expo-screen-orientation';
import { Platform } from 'react-native';

const { Orientation, OrientationLock } = ScreenOrientation;

/** Browsers and a few tablets refuse, which does no harm. */
const lock = (orientation: ScreenOrientation.OrientationLock) =>
  void ScreenOrientation.lockAsync(orientation).catch(() => undefined);
export const lockPortrait = () => lock(OrientationLock.PORTRAIT_UP);
export const lockLandscape = () => lock(OrientationLock.LANDSCAPE);

/** Whether the app can set the orientation of the screen. */
export const canRotate = Platform.OS === 'android' || (Platform.OS === 'ios' && !Platform.isPad);

/** Switches between portrait and landscape. */
export async function rotateScreen() {
  const orientation = await ScreenOrientation.getOrientationAsync();
  if (orientation === Orientation.PORTRAIT_UP) lock(OrientationLock.LANDSCAPE_LEFT);
  if (orientation === Orientation.LANDSCAPE_LEFT) lockPortrait();
}
