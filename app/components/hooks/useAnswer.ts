import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Answer } from '#/net/answer';
import { onLineBack } from '#/net/line';
import type { Pager } from './usePager';
import { useReturn, useShowing } from './useReturn';

type Options = {
  /** for what others change: asks again when the user returns to the screen or to the app */
  fresh?: boolean;
  /** asks again every so many milliseconds, while the screen shows */
  every?: number;
};
type Stage = 'asking' | 'refreshing' | 'failed' | 'resting';

/**
 * What a screen shows of an answer: `const { data, busy, failed, refresh } = useAnswer(HomeApi.groupClassList, { group_id })`.
 * Other fields start with nothing; without fields nobody is asked yet. Where the flow puts the answer into the store,
 * `ask(HomeActions.…)` takes the endpoint's place. `failed` differs from "nothing there"; it ends by itself when the
 * school answers again. What asks again by itself shows no sign of it, and leaves what stands when it fails.
 */
export function useAnswer<Fields, Data>(
  ask: (fields: Fields) => Promise<Answer<Data>>,
  fields: Fields | undefined,
  { fresh = false, every }: Options = {},
): Pager & { data?: Data } {
  const wanted = JSON.stringify(fields);
  const latest = useRef(0);
  const [held, setHeld] = useState<{ wanted?: string; data?: Data; stage: Stage }>({ stage: 'asking' });
  const { data, stage } = held.wanted === wanted ? held : { stage: 'asking' as Stage, data: undefined };
  const isShowing = useShowing();

  async function load(shown?: Stage) {
    if (fields === undefined) return;
    const request = ++latest.current;
    if (shown) setHeld({ wanted, data, stage: shown });
    const answer = await ask(fields);
    if (request !== latest.current) return;
    if (answer?.success) setHeld({ wanted, data: answer.data, stage: 'resting' });
    else setHeld((before) => (!shown && before.stage === 'resting' ? before : { ...before, wanted, stage: 'failed' }));
  }

  const open = useEffectEvent(() => void load('asking'));
  const again = useEffectEvent(() => {
    if (isShowing()) void load();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: other fields ask anew
  useEffect(() => {
    open();
    return () => {
      latest.current++;
    };
  }, [wanted]);
  useEffect(() => {
    const timer = every ? setInterval(() => again(), every) : undefined;
    return () => clearInterval(timer);
  }, [every]);
  const failed = stage === 'failed';
  useEffect(() => (failed ? onLineBack(() => open()) : undefined), [failed]);
  useReturn(() => {
    if (fresh) void load();
  });

  return {
    data,
    busy: fields !== undefined && (stage === 'asking' || stage === 'refreshing'),
    refreshing: stage === 'refreshing',
    failed,
    retry: () => void load('asking'),
    refresh: () => void load('refreshing'),
  };
}
