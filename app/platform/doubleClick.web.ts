const CONTROLS = 'button, [tabindex="0"]';
/** Two touches so close, in milliseconds and in pixels, are a double tap. Not every phone's browser counts them. */
const TWICE = 300;
const NEAR = 40;

type Pressed = { control: Element | null; words: string; at: number; x: number; y: number };

/** What a control says, but for what it counts: React puts another one into the same element. */
const wordsOf = (control: Element | null) =>
  `${control?.getAttribute('aria-label') ?? ''} ${control?.textContent ?? ''}`.replace(/\d+/g, '');

/**
 * Many people click twice. Dialogs and screens give way at once in a browser, so the second click would press whatever
 * has come in the place of the first one's control, or select its text: it counts only on the same control, or on one
 * beside it while that is still there, as stars and keys are. Nor does a finger press what has come under it since it was
 * put down, as the question does that a long press asks.
 */
export function ignoreStrayClicks() {
  let pressed: Pressed | undefined;
  let isTouch = false;
  let touched: Element | null = null;
  const isClose = ({ timeStamp, clientX, clientY }: MouseEvent) =>
    pressed !== undefined &&
    timeStamp - pressed.at < TWICE &&
    Math.hypot(clientX - pressed.x, clientY - pressed.y) < NEAR;
  const isThere = ({ control, words, x, y }: Pressed) =>
    control === document.elementFromPoint(x, y)?.closest(CONTROLS) && words === wordsOf(control);
  const listen = (event: MouseEvent) => {
    const control = (event.target as Element).closest(CONTROLS);
    const words = wordsOf(control);
    const isSecond = event.detail > 1 || (event.detail === 1 && isTouch && isClose(event));
    const isSame = control === pressed?.control && words === pressed?.words;
    const isNew = event.type === 'click' && event.detail > 0 && isTouch && control !== null && control !== touched;
    if (isNew || (isSecond && pressed?.control && !isSame && !(control && isThere(pressed)))) {
      event.stopPropagation();
      event.preventDefault();
    }
    if (event.type === 'click') pressed = { control, words, at: event.timeStamp, x: event.clientX, y: event.clientY };
  };
  const noteTouch = ({ pointerType, target }: PointerEvent) => {
    isTouch = pointerType === 'touch';
    touched = (target as Element).closest(CONTROLS);
  };
  window.addEventListener('pointerdown', noteTouch, true);
  window.addEventListener('mousedown', listen, true);
  window.addEventListener('click', listen, true);
}

/** Here nothing is left to ask. */
export const isStray = () => false;
