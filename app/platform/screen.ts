import * as ScreenOrientation from 'expo-screen-orientation';

/** Browsers and a few tablets refuse to be locked, which does no harm. */
export const lockPortrait = () =>
  void ScreenOrientation.lockAsync(ScreenOrientation.OrientationLock.PORTRAIT_UP).catch(() => undefined);
