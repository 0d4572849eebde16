/** On phones the navigator hears of every way out of a screen. */

/** Has to run before the navigator starts, which would hear first otherwise. */
export const listenForBack = () => undefined;

/** Lets a browser ask before the user closes the window or loads it anew. */
export const holdWindow = () => () => undefined;

/** Holds a browser at the screen with this address: when the user goes back, only `onBack` is called. */
export const holdScreen = (_address: string, _onBack: () => void) => () => undefined;
