/** Browsers ask before the app's page closes or loads anew while `isBusy` says so; phones have nobody to ask. */
export const askBeforeClosing = (_isBusy: () => boolean) => () => undefined;
