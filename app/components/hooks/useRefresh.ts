/*
 * Runs a query and keeps its progress in one state, from which `refreshing` and `failed` derive,
 * so they are never true together.
 */
import { useState } from 'react';
import type { ApiResponse } from '#/net/response';
import type { Pager } from './usePager';

/** Pull-to-refresh for a list that is in the store already. */
export function useRefresh(query: () => Promise<ApiResponse>): Partial<Pager> {
  const [state, setState] = useState<'idle' | 'refreshing' | 'failed'>('idle');
  const refresh = async () => {
    setState('refreshing');
    const answer = await query();
    // No answer at all counts as failed, like a refusal.
    setState(answer?.success ? 'idle' : 'failed');
  };
  return {
    refreshing: state === 'refreshing',
    failed: state === 'failed',
    refresh: () => void refresh(),
    retry: () => void refresh(),
  };
}
