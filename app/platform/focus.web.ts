import type { View, ViewProps } from 'react-native';

const element = (view: View | null) => view as unknown as HTMLElement | null;

export function holdFocus(dialog: View | null) {
  const inside = element(dialog);
  if (!inside?.contains(document.activeElement)) inside?.focus({ preventScroll: true });
}

export function keepFocus() {
  const before = document.activeElement as HTMLElement | null;
  // A turn later, when what lay behind can have the focus again.
  return () => {
    setTimeout(() => {
      if (document.activeElement === document.body) before?.focus?.({ preventScroll: true });
    });
  };
}

export const outOfReach = (behind: boolean): ViewProps => ({ inert: behind }) as ViewProps;
