import { Platform } from 'react-native';

/** Two touches closer than this, in time and distance, are a double tap. */
const DOUBLE_TAP_MS = 300;
const DOUBLE_TAP_DISTANCE = 30;

/** A phone's touch or a browser's click; the timestamp has a different name in each. */
export type TapEvent = {
  nativeEvent?: Partial<{
    timestamp: number;
    timeStamp: number;
    pageX: number;
    pageY: number;
    /** of a click: how many there were in a row, or 0 for a key */
    detail: number;
    /** 'frame' for clicks in a web page inside the app */
    pointerType: string;
  }>;
  currentTarget?: unknown;
};

let lastTap = { at: Number.NEGATIVE_INFINITY, x: 0, y: 0, allowsRapidTaps: false, isInFrame: false };

/**
 * The elements under the last pointerdown. Browsers click whatever is under the finger when it lifts, such as a dialog
 * that the long press has opened. Undefined for the very first tap, which loads this file.
 */
let pointerDownPath: unknown[] | undefined;
if (Platform.OS === 'web') {
  const recordPointerDown = (event: Event) => {
    pointerDownPath = event.composedPath();
  };
  window.addEventListener('pointerdown', recordPointerDown, true);
  // Else a double click would select text that has just appeared there.
  const preventSelection = (event: MouseEvent) => {
    if (event.detail > 1 && event.timeStamp - lastTap.at < DOUBLE_TAP_MS) event.preventDefault();
  };
  window.addEventListener('mousedown', preventSelection, true);
}

/**
 * Whether to handle a tap. The second tap of a double tap is ignored, since it may hit something that the first one has
 * opened, unless both are on controls that accept rapid taps. Taps right after a control has appeared (`appearedAt`)
 * are ignored, too.
 */
export function shouldHandleTap(
  { nativeEvent = {}, currentTarget }: TapEvent = {},
  allowsRapidTaps = false,
  appearedAt = 0,
) {
  const { timeStamp = 0, timestamp: at = timeStamp, pageX: x = 0, pageY: y = 0, detail, pointerType } = nativeEvent;
  // Presses by keyboard or screen reader have no position.
  if (!(detail ?? (x || y))) return true;
  // For a mouse, the browser counts the clicks itself, but anew in each frame.
  const isFirstClick = pointerType === 'mouse' && detail === 1 && !lastTap.isInFrame;
  // Absolute, since the clock may have been set back.
  if (!isFirstClick && Math.abs(Date.now() - appearedAt) < DOUBLE_TAP_MS) return false;
  const previous = lastTap;
  lastTap = { at, x, y, allowsRapidTaps, isInFrame: pointerType === 'frame' };
  if (isFirstClick) return true;
  if (pointerType === 'touch' && pointerDownPath && !pointerDownPath.includes(currentTarget)) return false;
  const isSecond = at - previous.at < DOUBLE_TAP_MS && Math.hypot(x - previous.x, y - previous.y) < DOUBLE_TAP_DISTANCE;
  return !isSecond || (allowsRapidTaps && previous.allowsRapidTaps);
}
