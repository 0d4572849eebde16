/** For browsers only: there all controls are heard in one place. */
export const ignoreStrayClicks = () => undefined;

/** Two touches so close, in milliseconds and in points, are a double tap. */
const TWICE = 300;
const NEAR = 40;

type Touch = { timestamp: number; pageX: number; pageY: number };
let last: (Touch & { control: object }) | undefined;

/**
 * Many people tap twice. What the first tap has brought may stand under the second one, which counts only on the same
 * control, or on one that came together with it and shares its `control`. One that has just come where another lay takes none
 * yet.
 */
export function isStray(touch: Partial<Touch> | undefined, control: object, justCame = false) {
  const { timestamp = 0, pageX = 0, pageY = 0 } = touch ?? {};
  // A screen reader presses without a place.
  if (!pageX && !pageY) return false;
  const before = last;
  last = { timestamp, pageX, pageY, control };
  if (justCame) return true;
  if (!before || timestamp - before.timestamp >= TWICE) return false;
  return control !== before.control && Math.hypot(pageX - before.pageX, pageY - before.pageY) < NEAR;
}
