import { useState } from 'react';
import type { Answer } from '#/net/answer';
import type { Pager } from './usePager';

/** For a list that stands in the store already: only the user's pull loads it anew. */
export function useRefresh(ask: () => Promise<Answer>): Partial<Pager> {
  const [state, setState] = useState<'resting' | 'refreshing' | 'failed'>('resting');
  const refresh = async () => {
    setState('refreshing');
    const answer = await ask();
    setState(answer?.success ? 'resting' : 'failed');
  };
  return {
    refreshing: state === 'refreshing',
    failed: state === 'failed',
    refresh: () => void refresh(),
    retry: () => void refresh(),
  };
}
