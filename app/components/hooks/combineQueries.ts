import type { Pager } from './usePager';

/** Combines the state of several queries. It has failed if any of them has, and `retry` repeats only those. */
export function combineQueries(...queries: Pager[]): Pager {
  const failedQueries = queries.filter(({ failed }) => failed);
  return {
    busy: queries.some(({ busy }) => busy),
    refreshing: queries.some(({ refreshing }) => refreshing),
    failed: failedQueries.length > 0,
    retry() {
      for (const query of failedQueries) query.retry();
    },
    refresh() {
      for (const query of queries) query.refresh();
    },
  };
}
