import { StatusBar } from 'react-native';
import { isTablet } from './device';
import { lockLandscape, lockPortrait } from './screen';

/** Hides the status bar and, except on tablets, turns the screen to landscape. */
export function setFullScreen(on: boolean) {
  StatusBar.setHidden(on);
  if (isTablet) return;
  if (on) lockLandscape();
  else lockPortrait();
}

/** On phones only the app itself leaves full screen. */
export const onFullScreenExit = (_handler: () => void) => () => {};

/** Phones have no windows. */
export const isFullScreen = () => false;
export const onFullScreenChange = (_handler: () => void) => () => undefined;
