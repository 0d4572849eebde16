import { useEffect, useRef, useState } from 'react';
import { needAnswer } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { quietly } from '#/net/request';
import { whenIdle } from '#/platform/idle';
import { useNewest } from './useNewest';
import { type Pager, RETRY } from './usePager';
import { type Concern, useReturn, useShowing } from './useReturn';

type Options = Concern & {
  /** for what others change: asks again when the user returns to the screen or to the app; "missed" where events tell */
  fresh?: boolean | 'missed';
  /** asks again every so many milliseconds, while the screen shows */
  every?: number;
  /** what it asks for stands there already: it is asked for only when that may have aged */
  known?: boolean;
};
type Stage = 'asking' | 'refreshing' | 'failed' | 'resting';
type Held<Data> = { wanted?: string; data?: Data; stage: Stage };

/**
 * What a screen shows of an answer: `const { data, busy, failed, refresh } = useAnswer(HomeApi.groupClassList, { group_id })`.
 * Other fields start with nothing; without fields nobody is asked yet. Where the flow puts the answer into the store,
 * `() => ask(HomeActions.…)` takes the endpoint's place. `hears` names the events after which it is asked again. `failed`
 * differs from "nothing there". What asks again by itself shows no sign of it, and leaves what stands when it fails.
 */
export function useAnswer<Fields, Data>(
  ask: (fields: Fields) => Promise<Answer<Data>>,
  fields: Fields | undefined,
  { fresh = false, every, known = false, ...concern }: Options = {},
): Pager & { data?: Data } {
  const wanted = JSON.stringify(fields);
  const latest = useRef({ request: 0, isUnderWay: false });
  const [held, setHeld] = useState<Held<Data>>({ stage: 'asking' });
  const opening: Held<Data> = { wanted, stage: known ? 'resting' : 'asking' };
  const current = (state: Held<Data>) => (state.wanted === wanted ? state : opening);
  const { data, stage } = current(held);
  const isShowing = useShowing();

  /** Without a `shown` stage nothing tells that something is on its way. */
  const load = useNewest(async (shown?: Stage) => {
    if (fields === undefined) return;
    const request = latest.current.request + 1;
    latest.current = { request, isUnderWay: true };
    if (shown)
      setHeld((before) => {
        // A screen that opens shows that already, and need not be drawn again.
        const isOpening = before.stage === 'asking' && before.data === undefined;
        return isOpening && shown === 'asking' ? before : { ...current(before), stage: shown };
      });
    const asked = shown ? ask(fields) : quietly(() => ask(fields));
    // The screen has no other way to say that a pull came to nothing: what it shows stays.
    const answer = await (shown === 'refreshing' ? needAnswer(asked) : asked);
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
    const callOff = known ? undefined : whenIdle(() => void load('asking'));
    return () => {
      callOff?.();
      latest.current = { request: latest.current.request + 1, isUnderWay: false };
    };
  }, [wanted]);
  const poll = useNewest(() => {
    // An answer that takes longer than the interval must not be overtaken for ever.
    if (isShowing() && !latest.current.isUnderWay) void load();
  });
  const pause = stage === 'failed' ? RETRY : every;
  useEffect(() => {
    const timer = pause ? setInterval(poll, pause) : undefined;
    return () => clearInterval(timer);
  }, [pause, poll]);
  useReturn((missed) => {
    // What was asked for while the school did not answer may never come.
    if (stage !== 'resting') void load('asking');
    else if (fresh === true || (missed && (fresh || concern.hears))) void load();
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
