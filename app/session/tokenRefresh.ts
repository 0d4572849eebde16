import { onStoredElsewhere } from '#/platform/windows';

const listeners = new Set<() => void>();

/**
 * For open web pages, which have a copy of the tokens in a storage of their own. Returns a function that unsubscribes.
 */
export function onTokensRefreshed(handler: () => void) {
  listeners.add(handler);
  const unsubscribe = onStoredElsewhere('access_token', handler);
  return () => {
    listeners.delete(handler);
    unsubscribe();
  };
}

export const notifyTokensRefreshed = () => {
  for (const handler of listeners) handler();
};
