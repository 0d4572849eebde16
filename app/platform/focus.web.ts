import type { View } from 'react-native';

const element = (view: View | null) => view as unknown as HTMLElement | null;

export function holdFocus(dialog: View | null) {
  const before = document.activeElement as HTMLElement | null;
  const inside = element(dialog);
  if (inside && !inside.contains(before)) inside.focus({ preventScroll: true });
  return () => before?.focus?.({ preventScroll: true });
}

export const setInert = (view: View | null, inert: boolean) => {
  const behind = element(view);
  if (behind) behind.inert = inert;
};
