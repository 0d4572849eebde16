/**
 * Prompts through `beforeunload`, asking `isBusy` afresh at each attempt, until the returned
 * function is called.
 */
export function askBeforeClosing(isBusy: () => boolean) {
  const ask = (event: BeforeUnloadEvent) => {
    if (isBusy()) event.preventDefault();
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
