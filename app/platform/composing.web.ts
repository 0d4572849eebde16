import type { onComposing as onPhone, onComposed as onPhoneComposed, Stage } from './composing';

/** tells the text of the field in which words are being composed */
let tell: (() => void) | undefined;
export function tellComposed() {
  tell?.();
  return tell !== undefined;
}

export const onComposing: typeof onPhone = (around, { onStart, onEnd }) => {
  const element = around as unknown as HTMLElement | null;
  let read: typeof tell;
  const start = ({ target }: CompositionEvent) => {
    read = () => onEnd((target as HTMLInputElement).value);
    tell = read;
    onStart();
  };
  const forget = () => {
    if (tell === read) tell = undefined;
  };
  const end = () => {
    forget();
    read?.();
  };
  element?.addEventListener('compositionstart', start);
  element?.addEventListener('compositionend', end);
  return () => {
    forget();
    element?.removeEventListener('compositionstart', start);
    element?.removeEventListener('compositionend', end);
  };
};

let stage: Stage = 'none';
let isPressing = false;
const waiting = new Set<() => void>();
const turn = (next: Stage) => {
  stage = next;
  if (next === 'none') for (const tell of waiting) tell();
};
export const composingStage = () => stage;
export const onComposed: typeof onPhoneComposed = (onEnd) => {
  waiting.add(onEnd);
  return () => void waiting.delete(onEnd);
};

// Before any field hears of it.
addEventListener('compositionstart', () => turn('composing'), true);
addEventListener('compositionend', () => turn(isPressing ? 'pressed' : 'none'), true);
const press = (isDown: boolean) => () => {
  isPressing = isDown;
  // The click follows in the same task.
  if (!isDown && stage === 'pressed') setTimeout(turn, 0, 'none');
};
addEventListener('mousedown', press(true), true);
addEventListener('mouseup', press(false), true);
