import type { View } from 'react-native';

/** Takes the keyboard into a dialog that opens, and back when it closes. Phones do this by themselves. */
export const holdFocus =
  (_dialog: View | null): (() => void) =>
  () =>
    undefined;

/** Keeps the keyboard and screen readers out of what lies behind a dialog. */
export const setInert = (_view: View | null, _inert: boolean) => undefined;
