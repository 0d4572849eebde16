import type { onComposing as onPhone } from './composing';

export const onComposing: typeof onPhone = (around, { onStart, onEnd }) => {
  const element = around as unknown as HTMLElement | null;
  const end = ({ target }: CompositionEvent) => onEnd((target as HTMLInputElement).value);
  element?.addEventListener('compositionstart', onStart);
  element?.addEventListener('compositionend', end);
  return () => {
    element?.removeEventListener('compositionstart', onStart);
    element?.removeEventListener('compositionend', end);
  };
};
