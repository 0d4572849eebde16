/** The whole page goes full screen, so that dialogs and toasts stay visible. */
export function setFullScreen(on: boolean) {
  if (on === Boolean(document.fullscreenElement)) return;
  const changed = on ? document.documentElement.requestFullscreen?.() : document.exitFullscreen();
  changed?.catch((error) => console.debug('not full screen', error));
}

/** Users can leave full screen by the browser's own controls. */
export function onFullScreenExit(handler: () => void) {
  const listen = () => {
    if (!document.fullscreenElement) handler();
  };
  document.addEventListener('fullscreenchange', listen);
  return () => document.removeEventListener('fullscreenchange', listen);
}

/** Whether the whole page is in full screen, as for a video. */
export const isFullScreen = () => document.fullscreenElement === document.documentElement;

/** Calls back when that changes. */
export function onFullScreenChange(handler: () => void) {
  document.addEventListener('fullscreenchange', handler);
  return () => document.removeEventListener('fullscreenchange', handler);
}
