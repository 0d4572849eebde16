import { createContext } from 'react';

/** The title of the row or block around a control: its accessible name, if it has none of its own. */
export const FieldName = createContext<string | undefined>(undefined);
