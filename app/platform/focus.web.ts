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

/** The focused element, and whether that is marked: it isn't after a touch. */
function currentFocus() {
  const element = focused();
  return { element, focusVisible: element?.matches(':focus-visible') };
}
let lastSaved: ReturnType<typeof currentFocus> | undefined;

export function saveFocus() {
  const saved = currentFocus();
  const previous = lastSaved;
  lastSaved = saved;
  // On the next tick, when the view behind the dialog is no longer `inert`.
  return () => {
    setTimeout(() => {
      const now = document.activeElement;
      if (now !== document.body && !now?.closest('[inert]')) return;
      // A menu closes as it opens a screen: the focus then returns to the button that had opened the menu.
      const isGone = !saved.element?.isConnected || saved.element.closest('[inert]');
      const { element, focusVisible } = (isGone && previous) || saved;
      element?.focus?.({ preventScroll: true, focusVisible } as FocusOptions);
    });
  };
}

export const inert = (behind: boolean): ViewProps => ({ inert: behind }) as ViewProps;
