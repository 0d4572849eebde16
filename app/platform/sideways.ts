/** Phones scroll a strip by the finger alone. */
export const wheelSideways = undefined;
