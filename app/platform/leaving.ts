/** On phones the navigator handles every way to leave a screen. */

/** Has to run before the navigator adds its own listener. `goBack` does the same as the phone's back key. */
export const interceptBack = (_goBack: () => void) => undefined;

/** Has the browser ask before the window is closed or reloaded. */
export const confirmUnload = () => () => undefined;

/** Blocks the browser's back button on the screen with this address: the navigator then decides whether to go back. */
export const blockBack = (_address: string) => () => undefined;
