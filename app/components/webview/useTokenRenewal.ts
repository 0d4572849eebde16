import { useRef } from 'react';
import { endSession, refreshTokensForPage } from '#/net/request';
import { wait } from '#/platform/wait';

/** By this time the page's other requests with the expired token have been refused, too. */
const SETTLE_MS = 500;
/** If new tokens are refused within this time, others won't help, and the user is signed out. */
const MIN_RENEWAL_GAP_MS = 5000;

/**
 * Returns the handler for a page whose requests are refused: it renews the tokens, and passes them to the page by
 * `passTokens` before it responds. `refused` is the page's current token.
 */
export function useTokenRenewal(refused: string, passTokens: () => Promise<void>) {
  const last = useRef<{ renewal?: Promise<void>; at: number }>({ at: 0 });
  async function renew() {
    if (!(await refreshTokensForPage(refused))) return;
    await Promise.all([passTokens(), wait(SETTLE_MS)]);
    last.current.at = Date.now();
  }
  return () => {
    if (Date.now() - last.current.at < MIN_RENEWAL_GAP_MS) return endSession();
    last.current.renewal ??= renew().finally(() => {
      last.current.renewal = undefined;
    });
    return last.current.renewal;
  };
}
