import { sizes } from '#/assets/theme';

/** How far the touch area of something small reaches beyond each of its edges. */
export const touchSlop = (side: number) => Math.max(0, (sizes.Touch - side) / 2);
