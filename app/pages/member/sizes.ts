import { sizes } from '#/assets/theme';

/** Buttons within rows. */
export const SMALL = { height: 32, fontSize: sizes.SubtitleFont };
