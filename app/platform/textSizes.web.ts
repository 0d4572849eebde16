/** Browsers scale whole pages, not texts. */
export const keepTextSizes = () => undefined;
