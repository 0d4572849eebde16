import type { View, ViewProps } from 'react-native';

const element = (view: View | null) => view as unknown as HTMLElement | null;

export function focusDialog(dialog: View | null) {
  const inside = element(dialog);
  if (!inside?.contains(document.activeElement)) inside?.focus({ preventScroll: true });
}

/** The focused element, also inside an iframe. */
function focused(page = document): HTMLElement | null {
  const element = page.activeElement as HTMLElement | null;
  const inside = (element as HTMLIFrameElement | null)?.contentDocument;
  const field = inside && focused(inside);
  return field && field !== inside.body ? field : element;
}

export function saveFocus() {
  const before = focused();
  // On the next tick, when the view behind the dialog is no longer `inert`.
  return () => {
    setTimeout(() => {
      const now = document.activeElement;
      if (now === document.body || now?.closest('[inert]')) before?.focus?.({ preventScroll: true });
    });
  };
}

export const inert = (behind: boolean): ViewProps => ({ inert: behind }) as ViewProps;
