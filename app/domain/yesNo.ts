/** How the school's servers write yes and no in many of their records. */
export const YES = 2;
export const NO = 1;
