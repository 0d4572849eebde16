/** On phones the navigator hears of every way out of a screen. */

/** Has to run before the navigator starts, which would hear first otherwise. `goBack` does what the phone's back key does. */
export const listenForBack = (_goBack: () => void) => undefined;

/** Lets a browser ask before the user closes the window or loads it anew. */
export const holdWindow = () => () => undefined;

/** Holds a browser at the screen with this address: when the user goes back, the navigator is asked first. */
export const holdScreen = (_address: string) => () => undefined;
