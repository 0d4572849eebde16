import { createContext } from 'react';

/** The start-up page says so once another screen has taken its place. */
export const FirstScreenStands = createContext<(stands: boolean) => void>(() => {});
