/** In a browser Escape stands for the back key. */
export function onBackKey(handler: () => boolean) {
  const onKey = (event: KeyboardEvent) => {
    // While Chinese is being typed, Escape belongs to the input method. Safari says so by a code alone.
    const isComposing = event.isComposing || event.keyCode === 229;
    if (event.key === 'Escape' && !isComposing && handler()) event.preventDefault();
  };
  // On its way down, because text fields keep their keys to themselves.
  window.addEventListener('keydown', onKey, true);
  return () => window.removeEventListener('keydown', onKey, true);
}
