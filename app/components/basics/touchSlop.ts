import { sizes } from '#/assets/theme';

/** The `hitSlop` that extends a small control to the minimum touch target. */
export const touchSlop = (side: number) => Math.max(0, (sizes.Touch - side) / 2);
