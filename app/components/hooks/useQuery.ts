import { useEffect, useRef, useState } from 'react';
import { toastIfNoResponse } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { queryFresh } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { whenIdle } from '#/platform/idle';
import { useLatestCallback } from './useLatestCallback';
import { type Concern, useOnStale, useShowing } from './useOnStale';
import { type Pager, RETRY } from './usePager';

type Options = Concern & {
  /** keeps the first answer, where another would stop a film or take a form away */
  once?: boolean;
  /** asks again every so many milliseconds while it shows, for what people wait for and no event tells */
  every?: number;
};
type Stage = 'asking' | 'refreshing' | 'failed' | 'resting';
type Held<Data> = { wanted?: string; data?: Data; stage: Stage };

/**
 * What a screen shows of an answer: `const { data, busy, failed, refresh } = useQuery(HomeApi.groupClassList, { group_id })`.
 * Other fields start with nothing; without fields nobody is asked yet. Where the flow puts the answer into the store,
 * `() => dispatchAsync(HomeActions.…)` takes the endpoint's place. It is asked again when the user or the line comes back, and after
 * the events that `hears` names: without a sign of it, and what stands stays when that fails. `failed` differs from
 * "nothing there".
 */
export function useQuery<Fields, Data>(
  ask: (fields: Fields) => Promise<Answer<Data>>,
  fields: Fields | undefined,
  { once = false, every, ...concern }: Options = {},
): Pager & { data?: Data } {
  const wanted = JSON.stringify(fields);
  const latest = useRef({ request: 0, isUnderWay: false });
  const [held, setHeld] = useState<Held<Data>>({ stage: 'asking' });
  const opening: Held<Data> = { wanted, stage: 'asking' };
  const current = (state: Held<Data>) => (state.wanted === wanted ? state : opening);
  const { data, stage } = current(held);
  const isShowing = useShowing();

  /** Without a `shown` stage nothing tells that something is on its way. */
  const load = useLatestCallback(async (shown?: Stage) => {
    if (fields === undefined) return;
    const request = latest.current.request + 1;
    latest.current = { request, isUnderWay: true };
    if (shown)
      setHeld((before) => {
        // A screen that opens shows that already, and need not be drawn again.
        const isOpening = before.stage === 'asking' && before.data === undefined;
        return isOpening && shown === 'asking' ? before : { ...current(before), stage: shown };
      });
    const asked = shown ? ask(fields) : inBackground(() => queryFresh(() => ask(fields)));
    // The screen has no other way to say that a pull came to nothing: what it shows stays.
    const answer = await (shown === 'refreshing' ? toastIfNoResponse(asked) : asked);
    if (request !== latest.current.request) return;
    latest.current.isUnderWay = false;
    if (answer?.success) return setHeld({ wanted, data: answer.data, stage: 'resting' });
    setHeld((before) => {
      const stands = !shown && current(before).stage === 'resting';
      return stands ? before : { ...current(before), stage: 'failed' };
    });
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: other fields ask anew
  useEffect(() => {
    const callOff = whenIdle(() => void load('asking'));
    return () => {
      callOff();
      latest.current = { request: latest.current.request + 1, isUnderWay: false };
    };
  }, [wanted]);
  const poll = useLatestCallback(() => {
    // An answer that takes longer than the interval must not be overtaken for ever.
    if (isShowing() && !latest.current.isUnderWay) void load();
  });
  const pause = every ?? (stage === 'failed' ? RETRY : undefined);
  useEffect(() => {
    const timer = pause ? setInterval(poll, pause) : undefined;
    return () => clearInterval(timer);
  }, [pause, poll]);
  useOnStale(() => {
    // What was asked for while the school did not answer may never come.
    if (stage !== 'resting') void load('asking');
    else if (!once) void load();
  }, concern);

  return {
    data,
    busy: fields !== undefined && (stage === 'asking' || stage === 'refreshing'),
    refreshing: stage === 'refreshing',
    failed: stage === 'failed',
    retry: () => void load('asking'),
    refresh: () => void load('refreshing'),
  };
}
