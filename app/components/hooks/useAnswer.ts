import { useEffect, useRef, useState } from 'react';
import { needAnswer } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { whenIdle } from '#/platform/idle';
import { useNewest } from './useNewest';
import type { Pager } from './usePager';
import { type Concern, useReturn, useShowing } from './useReturn';
import { useTries } from './useTries';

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
 * differs from "nothing there"; where no answer came it ends by itself, since the question is asked until one does. What
 * asks again by itself shows no sign of it, and leaves what stands when it fails.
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
  const tries = useTries(() => {
    // A covered screen asks when it shows again.
    if (tries.isLost() && isShowing() && !latest.current.isUnderWay) void load();
  });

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
    const asked = tries.send(() => ask(fields));
    // The screen has no other way to say that a pull came to nothing: what it shows stays.
    const answer = await (shown === 'refreshing' ? needAnswer(asked) : asked);
    if (request !== latest.current.request) return;
    latest.current.isUnderWay = false;
    tries.end(answer, every !== undefined);
    if (answer?.success) return setHeld({ wanted, data: answer.data, stage: 'resting' });
    setHeld((before) => {
      const stands = !shown && current(before).stage === 'resting';
      return stands ? before : { ...current(before), stage: 'failed' };
    });
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: other fields ask anew
  useEffect(() => {
    tries.restart();
    const callOff = known ? undefined : whenIdle(() => void load('asking'));
    return () => {
      callOff?.();
      latest.current = { request: latest.current.request + 1, isUnderWay: false };
    };
  }, [wanted]);
  const poll = useNewest(() => {
    // An answer that takes longer than the interval must not be overtaken for ever. What fails is asked for less often.
    if (isShowing() && !latest.current.isUnderWay && !tries.isLost()) void load();
  });
  useEffect(() => {
    const timer = every ? setInterval(poll, every) : undefined;
    return () => clearInterval(timer);
  }, [every, poll]);
  useReturn((missed) => {
    if (missed) tries.hurry();
    // What was asked for while the school did not answer may never come.
    if (stage !== 'resting') void load('asking');
    else if (fresh === true || tries.isLost() || (missed && (fresh || concern.hears))) void load();
  }, concern);
  const askedByUser = (shown: Stage) => () => {
    tries.restart();
    void load(shown);
  };

  return {
    data,
    busy: fields !== undefined && (stage === 'asking' || stage === 'refreshing'),
    refreshing: stage === 'refreshing',
    failed: stage === 'failed',
    retry: askedByUser('asking'),
    refresh: askedByUser('refreshing'),
  };
}
