/** Phones have no mouse wheel. */
export const wheelSideways = undefined;
