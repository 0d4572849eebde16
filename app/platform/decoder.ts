/** Phones have a decoder for codes; browsers need to load one. */
export const prepareDecoder = async () => undefined;
