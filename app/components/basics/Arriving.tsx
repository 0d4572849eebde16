import { createContext, type ReactNode, useEffect, useState } from 'react';

/** So long, in milliseconds, a finger may have been on its way to what lay there before. */
export const AIMED = 500;
/** So long where the user has brought it themselves: they may only tap twice. */
export const TWICE = 300;

/** Whether controls have just come: they take no touch yet. */
export const JustCome = createContext(false);

type ArrivingProps = {
  /** what stands there now; something else comes anew */
  what?: string;
  /** The first takes touches at once: it takes nobody's place. */
  atOnce?: boolean;
  /** shorter where the user has brought it (`TWICE`), or where people wait for it and the fastest wins */
  moment?: number;
  children: ReactNode;
};

/**
 * Around controls that come where others lay, perhaps by themselves: a touch in their first moment was aimed at what was
 * there before. Keys and screen readers press them at once.
 */
export function Arriving({ what = '', atOnce = false, moment = AIMED, children }: ArrivingProps) {
  const [known, setKnown] = useState(atOnce ? what : undefined);
  useEffect(() => {
    const timer = setTimeout(() => setKnown(what), moment);
    return () => clearTimeout(timer);
  }, [what, moment]);
  return <JustCome value={known !== what}>{children}</JustCome>;
}
