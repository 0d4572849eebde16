import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { whenIdle } from '#/platform/idle';

/** Gives what came for a page; nothing, or false, when the page could not be had. */
type Ask<Found> = (page: number) => Promise<Found | false | undefined>;

/** How a list stands, and how it gets more. `PagedList` shows it. */
export interface Pager {
  busy: boolean;
  /** the user has pulled the list down */
  refreshing: boolean;
  refresh: () => void;
  /** left out for lists that come as a whole */
  next?: () => void;
}

/**
 * Loads a list page by page: the first one when the screen opens, on `refresh` and whenever `filter` changes, the next
 * one on `next`. A page that could not be had is asked for again. Answers that a newer request has overtaken are
 * dropped; where a flow puts them into the store, it does the same by being `latest`.
 */
export function usePager<Found>(
  ask: Ask<Found>,
  filter = '',
  show: (found: Found, page: number) => void = () => {},
): Required<Pager> {
  const at = useRef({ page: 0, request: 0, busy: false });
  const [doing, setDoing] = useState<'opening' | 'refresh' | 'next' | undefined>('opening');

  async function load(page: number) {
    const request = ++at.current.request;
    at.current.busy = true;
    const found = await ask(page);
    if (request !== at.current.request) return;
    at.current.busy = false;
    setDoing(undefined);
    if (!found) return;
    at.current.page = page;
    show(found, page);
  }

  const open = useEffectEvent(() => void load(1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another filter starts the list over
  useEffect(() => {
    const state = at.current;
    state.page = 0;
    setDoing('opening');
    const callOff = whenIdle(open);
    return () => {
      callOff();
      state.request++;
    };
  }, [filter]);

  return {
    busy: doing !== undefined,
    refreshing: doing === 'refresh',
    refresh() {
      setDoing('refresh');
      void load(1);
    },
    next() {
      if (at.current.busy || at.current.page === 0) return;
      setDoing('next');
      void load(at.current.page + 1);
    },
  };
}
