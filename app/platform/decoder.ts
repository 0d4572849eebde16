/** Phones read codes by themselves; browsers need what stands beside this file. */
export const prepareDecoder = async () => undefined;
