import { useEffect, useReducer, useRef } from 'react';
import { composingStage, onComposed } from '#/platform/composing';

/**
 * For what a search has found, which follows each letter. "xue" may still become 学: while an input method composes, a
 * search that finds nothing shows again what stood there before, not what "xu" has found. And a press that ends the
 * composing meets the row that it was meant for.
 */
export function useStableResults<Found>(found: Found, search: string, isEmpty: boolean) {
  const before = useRef({ found, search });
  const shown = useRef(found);
  const [, look] = useReducer((times: number) => times + 1, 0);
  const stage = composingStage();
  const isLost = stage === 'composing' && isEmpty && search !== before.current.search;
  const standing = stage === 'pressed' ? shown.current : isLost ? before.current.found : found;
  useEffect(() => {
    shown.current = standing;
    if (stage !== 'none') return onComposed(look);
    before.current = { found, search };
  });
  return standing;
}
