import { useEffect, useRef, useState } from 'react';
import { queryFresh } from '#/net/endpoint';
import { inBackground, whileLoading } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { whenIdle } from '#/platform/idle';
import { useLatestCallback } from './useLatestCallback';
import { type StaleOptions, useIsVisible, useOnStale } from './useOnStale';

/** How often a visible list retries after a failure. */
export const RETRY_INTERVAL_MS = 15_000;

/** The loading state of a list, and how to load more. `PagedList` shows it. */
export interface Pager {
  busy: boolean;
  /** by pull-to-refresh */
  refreshing: boolean;
  /** the last request failed */
  failed: boolean;
  /** repeats the last request */
  retry: () => void;
  refresh: () => void;
  /** loads the next page; left out for lists without pages */
  next?: () => void;
}

/**
 * Loads a list page by page: the first one when the screen opens, on `refresh` and whenever `filter` changes, the next
 * one on `next`. Failed pages are retried, and outdated responses dropped. With `loaded`, stale rows are fetched again
 * in the background.
 */
export function usePager<Data>(
  fetchPage: (page: number, size?: number) => Promise<ApiResponse<Data>>,
  filter = '',
  onLoaded: (data: Data, page: number) => void = () => {},
  loaded?: { rows: number; size: number } & StaleOptions,
): Required<Pager> {
  /**
   * `page` is the last page that was loaded by itself, `refetched` how many were fetched with the first one, `first` to
   * `last` the pages of the latest request, `rows` how many there were before the last page, or 0 if it may repeat some of
   * them.
   */
  const progress = useRef({ page: 0, refetched: 1, first: 1, last: 1, request: 0, busy: false, rows: 0 });
  const isVisible = useIsVisible();
  const [state, setState] = useState<'opening' | 'refreshing' | 'loadingMore' | 'failed' | 'idle'>('opening');

  /** With a fraction if the last page isn't full. */
  const loadedPages = loaded ? loaded.rows / loaded.size : 0;
  /** As many are fetched again with one request, which keeps the scroll position. */
  const pagesToRefetch = Math.max(1, Math.ceil(loadedPages));
  const sizeOf = (pages: number) => loaded && pages * loaded.size;
  const load = useLatestCallback(async (first: number, last: number = first) => {
    const request = ++progress.current.request;
    Object.assign(progress.current, { first, last, busy: true });
    const answer = await whileLoading(() => fetchPage(first, sizeOf(last - first + 1)));
    if (request !== progress.current.request) return;
    progress.current.busy = false;
    setState(answer?.success ? 'idle' : 'failed');
    if (!answer?.success) return;
    if (first === 1) progress.current.refetched = last;
    Object.assign(progress.current, { page: first, rows: first > pagesToRefetch ? loaded?.rows : 0 });
    onLoaded(answer.data, first);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter starts the list over
  useEffect(() => {
    const pager = progress.current;
    Object.assign(pager, { page: 0, first: 1, last: 1 });
    setState('opening');
    const cancel = whenIdle(() => void load(1));
    return () => {
      cancel();
      pager.request++;
    };
  }, [filter]);

  /** `next` does nothing meanwhile. */
  const refetch = async () => {
    const request = ++progress.current.request;
    progress.current.busy = true;
    const answer = await queryFresh(() => fetchPage(1, sizeOf(pagesToRefetch)));
    if (request !== progress.current.request) return;
    progress.current.busy = false;
    if (!answer?.success) return;
    Object.assign(progress.current, { page: 1, refetched: pagesToRefetch, rows: 0 });
    onLoaded(answer.data, 1);
  };

  const repeat = () => load(progress.current.first, progress.current.last);
  const failed = state === 'failed';
  const retry = () => {
    setState('loadingMore');
    void repeat();
  };
  const retryInBackground = useLatestCallback(() => {
    if (isVisible() && !progress.current.busy) void inBackground(repeat);
  });
  useEffect(() => {
    const timer = failed ? setInterval(retryInBackground, RETRY_INTERVAL_MS) : undefined;
    return () => clearInterval(timer);
  }, [failed, retryInBackground]);
  useOnStale(() => {
    if (state === 'idle') return void (loaded && refetch());
    // The pages before the requested one may be stale, too.
    if (loaded) progress.current.first = 1;
    // A request from before the server was unreachable may never end.
    retry();
  }, loaded);

  return {
    busy: state !== 'idle' && !failed,
    refreshing: state === 'refreshing',
    failed,
    retry,
    refresh() {
      setState('refreshing');
      void load(1, pagesToRefetch);
    },
    next() {
      const { busy, page, refetched, rows } = progress.current;
      // After a page without new rows there are no more.
      if (busy || page === 0 || (rows > 0 && rows === loaded?.rows)) return;
      setState('loadingMore');
      // The server may have given fewer rows than a refetch has asked for.
      void load(Math.max(page, Math.min(refetched, Math.floor(loadedPages))) + 1);
    },
  };
}
