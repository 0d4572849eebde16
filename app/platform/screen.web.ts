/* Web pages can't set the orientation of the screen. */

export const lockPortrait = () => undefined;
export const canRotate = false;
export const rotateScreen = async () => undefined;
