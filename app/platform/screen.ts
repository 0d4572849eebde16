import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import * as ScreenOrientation from 'expo-screen-orientation';

const { OrientationLock, lockAsync } = ScreenOrientation;

/** Browsers and a few tablets refuse to be locked, which does no harm. */
const lock = (orientation: ScreenOrientation.OrientationLock) => void lockAsync(orientation).catch(() => undefined);
export const lockPortrait = () => lock(OrientationLock.PORTRAIT_UP);
export const lockLandscape = () => lock(OrientationLock.LANDSCAPE);

/** Keeps the screen from going dark, until the answer is called. Not every browser can. */
export function keepAwake(owner: string) {
  const started = activateKeepAwakeAsync(owner).catch(() => undefined);
  return () => void started.then(() => deactivateKeepAwake(owner)).catch(() => undefined);
}
