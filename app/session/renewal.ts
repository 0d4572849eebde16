const listeners = new Set<() => void>();

/** For open web pages: they have the tokens in a storage of their own. Gives back how to stop listening. */
export function onTokensRenewed(run: () => void) {
  listeners.add(run);
  return () => void listeners.delete(run);
}

export const tellRenewal = () => {
  for (const run of listeners) run();
};
