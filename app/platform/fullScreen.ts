import { StatusBar } from 'react-native';
import { isTablet } from './device';
import { lockLandscape, lockPortrait } from './screen';

/** Gives the whole screen to what already fills the app. Tablets are large enough either way up. */
export function fullScreen(on: boolean) {
  StatusBar.setHidden(on);
  if (isTablet) return;
  if (on) lockLandscape();
  else lockPortrait();
}

/** On a phone nobody leaves it without the app. */
export const onFullScreenLeft = (_handler: () => void) => () => {};

/** Phones have no window around the app that it could leave or fill. */
export const isFullScreen = () => false;
export const onFullScreen = (_handler: () => void) => () => undefined;
