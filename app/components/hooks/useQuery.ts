import { useEffect, useRef, useState } from 'react';
import { queryFresh } from '#/net/endpoint';
import { inBackground, whileLoading } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { whenIdle } from '#/platform/idle';
import { whileWaiting } from '#/session/sending';
import { useLatestCallback } from './useLatestCallback';
import { type StaleOptions, useIsVisible, useOnStale } from './useOnStale';
import { type Pager, RETRY_INTERVAL_MS } from './usePager';

type Options = StaleOptions & {
  /** keeps the first response, where a new one would restart a video or reset a form */
  once?: boolean;
  /** polls at this interval while the screen is visible, for changes that no event reports */
  pollMs?: number;
};
type Status = 'loading' | 'refreshing' | 'failed' | 'idle';
type Result<Data> = { fieldsKey?: string; data?: Data; status: Status };

/**
 * Loads what a screen shows: `const { data, busy, failed, refresh } = useQuery(HomeApi.groupClassList, { group_id })`.
 * Other fields clear the data; without fields no request is sent. Where a flow puts the response into the store, pass
 * `() => dispatchAsync(HomeActions.…)`. Stale data (see `useOnStale`) is fetched again in the background: `busy` stays
 * false, and the old data stays if that fails.
 */
export function useQuery<Fields, Data>(
  query: (fields: Fields) => Promise<ApiResponse<Data>>,
  fields: Fields | undefined,
  { once = false, pollMs, ...staleOptions }: Options = {},
): Pager & { data?: Data } {
  const fieldsKey = JSON.stringify(fields);
  const latest = useRef({ request: 0, isLoading: false });
  const [result, setResult] = useState<Result<Data>>({ status: 'loading' });
  const emptyResult: Result<Data> = { fieldsKey, status: 'loading' };
  const currentResult = (state: Result<Data>) => (state.fieldsKey === fieldsKey ? state : emptyResult);
  const { data, status } = currentResult(result);
  const isVisible = useIsVisible();

  /** Without a `visibleStatus` it loads in the background. */
  const load = useLatestCallback(async (visibleStatus?: Status) => {
    if (fields === undefined) return;
    const request = latest.current.request + 1;
    latest.current = { request, isLoading: true };
    if (visibleStatus)
      setResult((previous) => {
        // A screen that opens is in this state already, and needn't render again.
        const isOpening = previous.status === 'loading' && previous.data === undefined;
        return isOpening && visibleStatus === 'loading'
          ? previous
          : { ...currentResult(previous), status: visibleStatus };
      });
    // The old data stays after a failed pull-to-refresh, so only a toast can report it.
    const run = visibleStatus === 'refreshing' ? whileWaiting : whileLoading;
    const answer = await (visibleStatus
      ? run(() => query(fields))
      : inBackground(() => queryFresh(() => query(fields))));
    if (request !== latest.current.request) return;
    latest.current.isLoading = false;
    if (answer?.success) return setResult({ fieldsKey, data: answer.data, status: 'idle' });
    setResult((previous) => {
      const keepsData = !visibleStatus && currentResult(previous).status === 'idle';
      return keepsData ? previous : { ...currentResult(previous), status: 'failed' };
    });
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: other fields load again
  useEffect(() => {
    const cancel = whenIdle(() => void load('loading'));
    return () => {
      cancel();
      latest.current = { request: latest.current.request + 1, isLoading: false };
    };
  }, [fieldsKey]);
  const poll = useLatestCallback(() => {
    // Else responses that take longer than the interval would always be dropped as outdated.
    if (isVisible() && !latest.current.isLoading) void load();
  });
  const interval = pollMs ?? (status === 'failed' ? RETRY_INTERVAL_MS : undefined);
  useEffect(() => {
    const timer = interval ? setInterval(poll, interval) : undefined;
    return () => clearInterval(timer);
  }, [interval, poll]);
  useOnStale(() => {
    // A request from before the server was unreachable may never end.
    if (status !== 'idle') void load('loading');
    else if (!once) void load();
  }, staleOptions);

  return {
    data,
    busy: fields !== undefined && (status === 'loading' || status === 'refreshing'),
    refreshing: status === 'refreshing',
    failed: status === 'failed',
    retry: () => void load('loading'),
    refresh: () => void load('refreshing'),
  };
}
