import { useRef } from 'react';
import { endSession, refreshTokensForPage } from '#/net/request';
import { wait } from '#/platform/wait';

/** So long after the first refusal of an expired token, the page has heard those of its other requests too. */
const ALL_REFUSED = 500;
/** Whoever is refused again within this time can't be helped by yet another token. */
const AGAIN = 5000;

/**
 * What a page may ask for whose requests are refused: new tokens. `hand` gives them to it, before it is answered.
 * `refused` is the token that it has.
 */
export function useRenewal(refused: string, hand: () => Promise<void>) {
  const last = useRef<{ renewal?: Promise<void>; at: number }>({ at: 0 });
  async function renew() {
    if (!(await refreshTokensForPage(refused))) return;
    await Promise.all([hand(), wait(ALL_REFUSED)]);
    last.current.at = Date.now();
  }
  return () => {
    if (Date.now() - last.current.at < AGAIN) return endSession();
    last.current.renewal ??= renew().finally(() => {
      last.current.renewal = undefined;
    });
    return last.current.renewal;
  };
}
