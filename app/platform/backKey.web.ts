/** In a browser Escape stands for the back key. */
export function onBackKey(handler: () => boolean) {
  const onKey = (event: KeyboardEvent) => {
    // During composition Escape belongs to the input method. Safari only sets the key code.
    const isComposing = event.isComposing || event.keyCode === 229;
    if (event.key === 'Escape' && !isComposing && handler()) event.preventDefault();
  };
  // In the capture phase, because text fields stop the propagation of their keys.
  window.addEventListener('keydown', onKey, true);
  return () => window.removeEventListener('keydown', onKey, true);
}
