import type { View, ViewProps } from 'react-native';

/** Phones move the focus by themselves, away from what has gone out of reach. */

/** Takes the focus into a dialog that has opened. */
export const holdFocus = (_dialog: View | null) => undefined;

/** Remembers what has the focus, and gives it back when the dialog that follows has closed. */
export const keepFocus = () => () => undefined;

/** Keeps the keyboard and screen readers out of what lies behind a dialog. */
export const inert = (behind: boolean): ViewProps => ({ 'aria-hidden': behind });
