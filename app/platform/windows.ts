/** Phones show the app in one window. In a browser several may share one sign-in. */

/** Runs work while no other window runs the like. */
export const withWindowLock = <T>(work: () => Promise<T>) => work();

/** Tells this window from others of the same browser. */
export const windowId = '';

/** Runs work once a window has closed. Its end is waited for only if that is the case already. */
export const whenWindowCloses = (_id: string, work: () => Promise<void>) => work();

/** Calls back when another window has changed what is kept under this name. */
export const onStoredElsewhere = (_name: string, _handler: () => void) => () => undefined;
