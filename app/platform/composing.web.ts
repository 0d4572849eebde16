/*
 * Follows input-method composition at two levels: per field, where the latest `compositionstart`
 * sets whose text `report` passes on, and for the whole page, where `stage` goes from composing,
 * at times by way of a press, back to none. The page's listeners are registered once, on import; a
 * field's last until the function that `onComposition` returned is called.
 */
import type { CompositionStage, onComposition as onPhone, onCompositionEnd as onPhoneComposed } from './composing';

/** reports the text of the field that is being composed in */
let report: (() => void) | undefined;
export function flushComposition() {
  report?.();
  return report !== undefined;
}

export const onComposition: typeof onPhone = (view, { onStart, onEnd }) => {
  const element = view as unknown as HTMLElement | null;
  let reportOwn: typeof report;
  const start = ({ target }: CompositionEvent) => {
    reportOwn = () => onEnd((target as HTMLInputElement).value);
    report = reportOwn;
    onStart();
  };
  const reset = () => {
    // Another field may have begun composing since: its report must outlast this one.
    if (report === reportOwn) report = undefined;
  };
  const end = () => {
    // Cleared first, so that a `flushComposition` from within `onEnd` finds nothing to report.
    reset();
    reportOwn?.();
  };
  element?.addEventListener('compositionstart', start);
  element?.addEventListener('compositionend', end);
  return () => {
    reset();
    element?.removeEventListener('compositionstart', start);
    element?.removeEventListener('compositionend', end);
  };
};

let stage: CompositionStage = 'none';
let isPressing = false;
const endHandlers = new Set<() => void>();
const setStage = (next: CompositionStage) => {
  stage = next;
  if (next === 'none') for (const handler of endHandlers) handler();
};
export const compositionStage = () => stage;
export const onCompositionEnd: typeof onPhoneComposed = (onEnd) => {
  endHandlers.add(onEnd);
  return () => void endHandlers.delete(onEnd);
};

// In the capture phase, before the listeners of any field.
addEventListener('compositionstart', () => setStage('composing'), true);
// With the mouse button down, "none" waits until after `mouseup`, so that a click handler still
// reads "pressed".
addEventListener('compositionend', () => setStage(isPressing ? 'pressed' : 'none'), true);
const press = (isDown: boolean) => () => {
  isPressing = isDown;
  // The click follows in the same task.
  if (!isDown && stage === 'pressed') setTimeout(setStage, 0, 'none');
};
addEventListener('mousedown', press(true), true);
addEventListener('mouseup', press(false), true);
