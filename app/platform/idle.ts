/** Runs work once animations and touches leave time for it. */
export function whenIdle(work: () => void) {
  // Not every browser can tell when it is idle.
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work, { timeout: 1000 });
  else setTimeout(work);
}
