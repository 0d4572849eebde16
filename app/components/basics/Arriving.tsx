import { createContext, type ReactNode, useEffect, useState } from 'react';

/** So long, in milliseconds, a finger may have been on its way to what lay there before. */
const AIMED = 500;

/** Whether controls have just come: they take no touch yet. */
export const JustCome = createContext(false);

type ArrivingProps = {
  /** what stands there now; something else comes anew */
  what?: string;
  /** The first takes touches at once: people wait for it, and the fastest wins. */
  atOnce?: boolean;
  children: ReactNode;
};

/**
 * Around controls that come where others lay, perhaps by themselves: a touch in their first moment was aimed at what was
 * there before. Keys and screen readers press them at once.
 */
export function Arriving({ what = '', atOnce = false, children }: ArrivingProps) {
  const [known, setKnown] = useState(atOnce ? what : undefined);
  useEffect(() => {
    const timer = setTimeout(() => setKnown(what), AIMED);
    return () => clearTimeout(timer);
  }, [what]);
  return <JustCome value={known !== what}>{children}</JustCome>;
}
