import * as ScreenOrientation from 'expo-screen-orientation';
import { Platform } from 'react-native';

const { Orientation, OrientationLock } = ScreenOrientation;

/** Browsers and a few tablets refuse to be locked, which does no harm. */
const lock = (orientation: ScreenOrientation.OrientationLock) =>
  void ScreenOrientation.lockAsync(orientation).catch(() => undefined);
export const lockPortrait = () => lock(OrientationLock.PORTRAIT_UP);
export const lockLandscape = () => lock(OrientationLock.LANDSCAPE);

/** Whether the app has a say in how the screen stands. */
export const canTurn = Platform.OS === 'android' || (Platform.OS === 'ios' && !Platform.isPad);

/** Lays an upright screen on its side, and stands it up again. */
export async function turnScreen() {
  const held = await ScreenOrientation.getOrientationAsync();
  if (held === Orientation.PORTRAIT_UP) lock(OrientationLock.LANDSCAPE_LEFT);
  if (held === Orientation.LANDSCAPE_LEFT) lockPortrait();
}
