/** A phone has all of the app from the beginning. */
export const loadWholeScripts = () => undefined;
