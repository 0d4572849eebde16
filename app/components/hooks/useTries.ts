import { useRef } from 'react';
import type { Answer } from '#/net/answer';
import { quietly } from '#/net/request';
import { aWhile } from '#/platform/wait';
import { useLater } from './useLater';
import { useNewest } from './useNewest';

const NONE = { failures: 0, isLost: false, isTold: false };

/**
 * How a screen goes on asking until an answer comes: less and less often, and silently once the user has read what is
 * wrong. `again` asks once more.
 */
export function useTries(again: () => void) {
  const tries = useRef(NONE);
  const later = useLater();
  const tryAgain = useNewest(again);
  return {
    send<Data>(ask: () => Promise<Answer<Data>>) {
      return tries.current.isTold ? quietly(ask) : ask();
    },
    /** What has come of the question. Most refusals are final; `isAsked` is for what is asked for all the time. */
    end(answer: Answer, isAsked = false) {
      const isLost = !answer || (isAsked && !answer.success);
      const failures = isLost ? tries.current.failures + 1 : 0;
      tries.current = { failures, isLost, isTold: !answer?.success };
      if (isLost) later(tryAgain, aWhile(failures));
    },
    isLost: () => tries.current.isLost,
    /** The line or the user is back: the next failures are the first ones again. */
    hurry() {
      tries.current = { ...tries.current, failures: 0 };
    },
    /** The user asks, or for something else: they read again what is wrong. */
    restart() {
      tries.current = NONE;
    },
  };
}
