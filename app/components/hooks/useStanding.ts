import { useEffect, useReducer, useRef } from 'react';
import { composingStage, onComposed } from '#/platform/composing';

/**
 * For what a search has found, which follows each letter. "xue" may still become 学: while an input method composes, a
 * search that finds nothing leaves standing what stood there. And a press that ends the composing meets the row that it
 * was meant for.
 */
export function useStanding<Found>(found: Found, search: string, isEmpty: boolean) {
  const standing = useRef({ found, search });
  const [, look] = useReducer((times: number) => times + 1, 0);
  const stage = composingStage();
  const isHeld = stage === 'pressed' || (stage === 'composing' && isEmpty && search !== standing.current.search);
  useEffect(() => {
    if (isHeld) return onComposed(look);
    standing.current = { found, search };
  });
  return isHeld ? standing.current.found : found;
}
