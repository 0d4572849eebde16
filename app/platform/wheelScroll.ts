/** Phones have no mouse wheel. */
export const enableWheelScroll = undefined;
