/* Browsers choose the folder themselves. */

export const isInDownloads = (_name: string) => false;
export const saveToDownloads = async (_uri: string) => {};
