import { Platform } from 'react-native';

/** Two touches so close, in milliseconds and in points, are a double tap. */
const TWICE = 300;
const NEAR = 30;

/** A phone's touch or a browser's click. Each tells its time by another name. */
export type Touch = {
  nativeEvent?: Partial<{
    timestamp: number;
    timeStamp: number;
    pageX: number;
    pageY: number;
    /** of a click: how many there were in a row, or 0 for a key */
    detail: number;
    pointerType: string;
  }>;
  currentTarget?: unknown;
};

let last = { at: Number.NEGATIVE_INFINITY, x: 0, y: 0, repeats: false };

/** A lifted finger clicks whatever a browser shows under it by then, such as a question that its long press has opened. */
let putDownOn: unknown[] = [];
if (Platform.OS === 'web') {
  const note = (event: Event) => {
    putDownOn = event.composedPath();
  };
  window.addEventListener('pointerdown', note, true);
  // A double click would select the text that has come under it.
  const keepSelection = (event: MouseEvent) => {
    if (event.detail > 1 && event.timeStamp - last.at < TWICE) event.preventDefault();
  };
  window.addEventListener('mousedown', keepSelection, true);
}

/**
 * Whether a touch counts. The second one of a double tap does not, except among controls made for quick taps: it may meet
 * something that the first has brought. Nor does one on what came by itself a moment ago, at `cameAt`.
 */
export function isMeant({ nativeEvent = {}, currentTarget }: Touch = {}, repeats = false, cameAt = 0) {
  const { timeStamp = 0, timestamp: at = timeStamp, pageX: x = 0, pageY: y = 0, detail, pointerType } = nativeEvent;
  // Keys and screen readers press without a place.
  if (!(detail ?? (x || y))) return true;
  // Browsers count the clicks of a mouse themselves.
  const isFirstClick = pointerType === 'mouse' && detail === 1;
  if (!isFirstClick && Date.now() - cameAt < TWICE) return false;
  const before = last;
  last = { at, x, y, repeats };
  if (isFirstClick) return true;
  if (pointerType === 'touch' && !putDownOn.includes(currentTarget)) return false;
  const isSecond = at - before.at < TWICE && Math.hypot(x - before.x, y - before.y) < NEAR;
  return !isSecond || (repeats && before.repeats);
}
