/* Web pages can't set the orientation of the screen. */

export const lockPortrait = () => undefined;
export const canTurn = false;
export const turnScreen = async () => undefined;
