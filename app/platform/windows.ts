/** Phones have a single window. In a browser, several windows may share one sign-in. */

/** Runs work under a lock that all windows share. */
export const withWindowLock = <T>(work: () => Promise<T>) => work();

/** The id of this window among those of the same browser. */
export const windowId = '';

/** Runs work once the window with this id has closed. Waits for the work only if it is closed already. */
export const whenWindowCloses = (_id: string, work: () => Promise<void>) => work();

/** Calls back when another window has changed the stored value of this name. */
export const onStoredElsewhere = (_name: string, _handler: () => void) => () => undefined;
