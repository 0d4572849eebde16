import { createContext } from 'react';

/** Whether the form around a control is on its way to the school: what is changed then would be lost. */
export const Locked = createContext(false);
