import { useEffect, useRef, useState } from 'react';
import type { Answer } from '#/net/answer';
import { queryFresh } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { whenIdle } from '#/platform/idle';
import { useLatestCallback } from './useLatestCallback';
import { type Concern, useOnStale, useShowing } from './useOnStale';

/** A list that has failed asks again so often, as long as it shows. */
export const RETRY = 15_000;

/** How a list stands, and how it gets more. `PagedList` shows it. */
export interface Pager {
  busy: boolean;
  /** the user has pulled the list down */
  refreshing: boolean;
  /** what was asked for last could not be had */
  failed: boolean;
  /** asks for that again */
  retry: () => void;
  refresh: () => void;
  /** left out for lists that come as a whole */
  next?: () => void;
}

/**
 * Loads a list page by page: the first one when the screen opens, on `refresh` and whenever `filter` changes, the next
 * one on `next`. A page that could not be had is asked for again, until it comes. Answers that a newer request has overtaken
 * are dropped. With `shown`, the rows that show load anew when the user returns, and after the events that concern them.
 */
export function usePager<Found>(
  ask: (page: number, size?: number) => Promise<Answer<Found>>,
  filter = '',
  show: (found: Found, page: number) => void = () => {},
  shown?: { rows: number; size: number } & Concern,
): Required<Pager> {
  /** `page` is the last one that came, `asked` the last one that was asked for. */
  const at = useRef({ page: 0, asked: 1, request: 0, busy: false });
  const isShowing = useShowing();
  const [state, setState] = useState<'opening' | 'refreshing' | 'adding' | 'failed' | 'resting'>('opening');

  const load = useLatestCallback(async (page: number) => {
    const request = ++at.current.request;
    Object.assign(at.current, { asked: page, busy: true });
    const answer = await ask(page);
    if (request !== at.current.request) return;
    at.current.busy = false;
    setState(answer?.success ? 'resting' : 'failed');
    if (!answer?.success) return;
    at.current.page = page;
    show(answer.data, page);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter starts the list over
  useEffect(() => {
    const pager = at.current;
    Object.assign(pager, { page: 0, asked: 1 });
    setState('opening');
    const callOff = whenIdle(() => void load(1));
    return () => {
      callOff();
      pager.request++;
    };
  }, [filter]);

  /** In one piece, so that nobody loses the place. The end of the list, reached meanwhile, asks for nothing. */
  const renew = async ({ rows, size }: { rows: number; size: number }) => {
    const pages = Math.max(1, Math.ceil(rows / size));
    const request = ++at.current.request;
    at.current.busy = true;
    const answer = await queryFresh(() => ask(1, pages * size));
    if (request !== at.current.request) return;
    at.current.busy = false;
    if (!answer?.success) return;
    at.current.page = pages;
    show(answer.data, 1);
  };

  const failed = state === 'failed';
  const askAgain = () => {
    setState('adding');
    void load(at.current.asked);
  };
  const tryAgain = useLatestCallback(() => {
    if (isShowing() && !at.current.busy) void inBackground(() => load(at.current.asked));
  });
  useEffect(() => {
    const timer = failed ? setInterval(tryAgain, RETRY) : undefined;
    return () => clearInterval(timer);
  }, [failed, tryAgain]);
  useOnStale(() => {
    // What was asked for while the school did not answer may never come.
    if (state !== 'resting') askAgain();
    else if (shown) void renew(shown);
  }, shown);

  return {
    busy: state !== 'resting' && !failed,
    refreshing: state === 'refreshing',
    failed,
    retry: askAgain,
    refresh() {
      setState('refreshing');
      void load(1);
    },
    next() {
      if (at.current.busy || at.current.page === 0) return;
      setState('adding');
      void load(at.current.page + 1);
    },
  };
}
