/** Phones show the app in one window. In a browser several may share one sign-in. */

/** Runs work while no other window runs the like. */
export const inOneWindow = <T>(work: () => Promise<T>) => work();

/** Calls back when another window has changed what is kept under this name. */
export const onKeptElsewhere = (_name: string, _handler: () => void) => () => undefined;
