/**
 * In a browser the pages come from the app's own origin.
 */
export const pagesFolder = () => location.origin;
