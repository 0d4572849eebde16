import { useEffect, useReducer, useRef } from 'react';
import { compositionStage, onCompositionEnd } from '#/platform/composing';

/**
 * Keeps search results stable while an input method is composing. "xue" may still become 学: a search without results
 * shows those from before composing began, not those of "xu". And a press that ends composing hits the row that was
 * visible.
 */
export function useStableResults<Results>(results: Results, search: string, isEmpty: boolean) {
  const beforeComposing = useRef({ results, search });
  const lastVisible = useRef(results);
  const [, rerender] = useReducer((times: number) => times + 1, 0);
  const stage = compositionStage();
  const keepsPrevious = stage === 'composing' && isEmpty && search !== beforeComposing.current.search;
  const visibleResults =
    stage === 'pressed' ? lastVisible.current : keepsPrevious ? beforeComposing.current.results : results;
  useEffect(() => {
    lastVisible.current = visibleResults;
    if (stage !== 'none') return onCompositionEnd(rerender);
    beforeComposing.current = { results, search };
  });
  return visibleResults;
}
