import type { View } from 'react-native';

/** Phones move the focus of the keyboard and of screen readers by themselves. */

/** Takes the focus into a dialog that has opened. */
export const holdFocus = (_dialog: View | null) => undefined;

/** Remembers what has the focus, and gives it back when the dialog that follows has closed. */
export const keepFocus = () => () => undefined;

/** Keeps the keyboard and screen readers out of what lies behind a dialog. */
export const setInert = (_view: View | null, _inert: boolean) => undefined;
