/** Browsers keep their downloads to themselves. */
export const isInDownloads = (_name: string) => false;
export const saveToDownloads = async (_uri: string) => undefined;
