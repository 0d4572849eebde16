import type { View, ViewProps } from 'react-native';

/** Phones move the focus by themselves. */

/** Moves the focus into a dialog that has opened. */
export const focusDialog = (_dialog: View | null) => undefined;

/** Remembers the focused element before a dialog or screen opens. Returns a function that focuses it again. */
export const saveFocus = () => () => undefined;

/** Props that hide a view from the keyboard and screen readers, such as what lies behind a dialog. */
export const inert = (behind: boolean): ViewProps => ({ 'aria-hidden': behind });
