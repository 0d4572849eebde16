import { useEffect, useState } from 'react';
import { AIMED } from '../basics/Arriving';

/**
 * The first row that stands where another one lay a moment ago: somebody else has added one above it, or taken one out. A
 * touch was aimed at what was there before. What the user has looked for or sorted themselves moves nothing under them.
 */
export function useShift(keys: string[], narrowedBy: string) {
  const [known, setKnown] = useState({ keys, narrowedBy, first: Number.POSITIVE_INFINITY, times: 0 });
  const { first, times } = known;
  const all = known.keys;
  const place = keys.findIndex((key, index) => index < all.length && key !== all[index]);
  const isMoved = place >= 0 && narrowedBy === known.narrowedBy;
  if (place >= 0 || keys.length !== all.length || narrowedBy !== known.narrowedBy) {
    const shift = isMoved ? { first: Math.min(first, place), times: times + 1 } : { first, times };
    setKnown({ keys, narrowedBy, ...shift });
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: each shift has its own moment
  useEffect(() => {
    const end = () => setKnown((now) => ({ ...now, first: Number.POSITIVE_INFINITY }));
    const timer = first < Number.POSITIVE_INFINITY ? setTimeout(end, AIMED) : undefined;
    return () => clearTimeout(timer);
  }, [first, times]);
  return first;
}
