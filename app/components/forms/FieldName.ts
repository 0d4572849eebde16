import { createContext } from 'react';

/** The title of the row or block that a control stands in. Screen readers call the control by it if it has no name. */
export const FieldName = createContext<string | undefined>(undefined);
