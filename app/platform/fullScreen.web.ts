/** Whether the browser shows the whole app on the whole screen, as a film asks for. */
export const isFullScreen = () => document.fullscreenElement === document.documentElement;

/** Calls back when that changes. */
export function onFullScreen(handler: () => void) {
  document.addEventListener('fullscreenchange', handler);
  return () => document.removeEventListener('fullscreenchange', handler);
}
