import { createContext } from 'react';

/** Called by the start-up page once another screen has replaced it. */
export const FirstScreenReady = createContext<(isReady: boolean) => void>(() => {});
