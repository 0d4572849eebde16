const CONTROLS = 'button, [tabindex="0"]';

/**
 * Many people click twice. Dialogs and screens give way at once in a browser, so the second click would press whatever
 * has come in the place of the first one's control, or select its text: it counts only on the same control.
 */
export function ignoreStrayClicks() {
  let pressed: Element | null = null;
  const listen = (event: MouseEvent) => {
    const control = (event.target as Element).closest(CONTROLS);
    if (event.detail > 1 && pressed && control !== pressed) {
      event.stopPropagation();
      event.preventDefault();
    }
    if (event.type === 'click') pressed = control;
  };
  window.addEventListener('mousedown', listen, true);
  window.addEventListener('click', listen, true);
}
