import { useEffect, useRef, useState } from 'react';
import { needAnswer } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { quietly } from '#/net/request';
import { whenIdle } from '#/platform/idle';
import { aWhile } from '#/platform/wait';
import { useLater } from './useLater';
import { useNewest } from './useNewest';
import type { Pager } from './usePager';
import { type Concern, useReturn, useShowing } from './useReturn';

type Options = Concern & {
  /** for what others change: asks again when the user returns to the screen or to the app; "missed" where events tell */
  fresh?: boolean | 'missed';
  /** asks again every so many milliseconds, while the screen shows */
  every?: number;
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
  { fresh = false, every, ...concern }: Options = {},
): Pager & { data?: Data } {
  const wanted = JSON.stringify(fields);
  const latest = useRef({ request: 0, isUnderWay: false, isAged: false });
  const wasRefused = useRef(false);
  /** no answer has come to the last question, or one that may tell of before */
  const isLost = useRef(false);
  const [held, setHeld] = useState<Held<Data>>({ stage: 'asking' });
  const opening: Held<Data> = { wanted, stage: 'asking' };
  const current = (state: Held<Data>) => (state.wanted === wanted ? state : opening);
  const { data, stage } = current(held);
  const isShowing = useShowing();
  const later = useLater();

  /** Without a `shown` stage nothing tells that something is on its way. */
  const load = useNewest(async (shown?: Stage) => {
    if (fields === undefined) return;
    const request = latest.current.request + 1;
    latest.current = { request, isUnderWay: true, isAged: false };
    if (shown)
      setHeld((before) => {
        // A screen that opens shows that already, and need not be drawn again.
        const isOpening = before.stage === 'asking' && before.data === undefined;
        return isOpening && shown === 'asking' ? before : { ...current(before), stage: shown };
      });
    // The user reads once why the school refuses, not every few moments.
    const send = () => (!shown && wasRefused.current ? quietly(() => ask(fields)) : ask(fields));
    // The screen has no other way to say that a pull came to nothing: what it shows stays.
    const answer = await (shown === 'refreshing' ? needAnswer(send()) : send());
    if (request !== latest.current.request) return;
    const { isAged } = latest.current;
    latest.current.isUnderWay = false;
    wasRefused.current = answer?.success === false;
    isLost.current = !answer || isAged;
    if (isLost.current) later(tryAgain, answer ? 0 : aWhile());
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
      latest.current = { request: latest.current.request + 1, isUnderWay: false, isAged: false };
    };
  }, [wanted]);
  const tryAgain = useNewest(() => {
    // A covered screen asks when it shows again.
    if (isLost.current && isShowing() && !latest.current.isUnderWay) void load();
  });
  const poll = useNewest(() => {
    // An answer that takes longer than the interval must not be overtaken for ever.
    if (isShowing() && !latest.current.isUnderWay) void load();
  });
  useEffect(() => {
    const timer = every ? setInterval(poll, every) : undefined;
    return () => clearInterval(timer);
  }, [every, poll]);
  useReturn((missed) => {
    const { isUnderWay } = latest.current;
    // What was asked for while the school did not answer may never come.
    if (stage !== 'resting') void load('asking');
    else if (fresh === true || isLost.current || (missed && (fresh || concern.hears))) void load();
    // Who asks a flow shares the answer that is on its way.
    latest.current.isAged = isUnderWay && missed;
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
