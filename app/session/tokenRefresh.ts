import { onStoredElsewhere } from '#/platform/windows';

const listeners = new Set<() => void>();

/** For open web pages: they have the tokens in a storage of their own. Gives back how to stop listening. */
export function onTokensRefreshed(run: () => void) {
  listeners.add(run);
  const forget = onStoredElsewhere('access_token', run);
  return () => {
    listeners.delete(run);
    forget();
  };
}

export const notifyTokensRefreshed = () => {
  for (const run of listeners) run();
};
