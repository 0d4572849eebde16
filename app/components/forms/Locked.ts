import { createContext } from 'react';

/** Whether the form around a control is being sent: changes made then would be lost. */
export const Locked = createContext(false);
