/** Browsers zoom whole pages instead. */
export const disableFontScaling = () => undefined;
