import { createContext, type ReactNode, useRef } from 'react';

/** What the controls of one row or pad have in common. */
export const Beside = createContext<object | undefined>(undefined);

/** Around controls that come together, such as stars or keys: a quick touch on the next one is no double tap. */
export function SideBySide({ children }: { children: ReactNode }) {
  const all = useRef({}).current;
  return <Beside value={all}>{children}</Beside>;
}
