import type { Pager } from './usePager';

/** Several answers of one page as one: it failed when any of them did, and asks again for those alone. */
export function combineQueries(...answers: Pager[]): Pager {
  const lost = answers.filter(({ failed }) => failed);
  return {
    busy: answers.some(({ busy }) => busy),
    refreshing: answers.some(({ refreshing }) => refreshing),
    failed: lost.length > 0,
    retry() {
      for (const answer of lost) answer.retry();
    },
    refresh() {
      for (const answer of answers) answer.refresh();
    },
  };
}
