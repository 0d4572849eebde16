/* A page has no say in how the screen stands. */

export const lockPortrait = () => undefined;
export const canTurn = false;
export const turnScreen = async () => undefined;
