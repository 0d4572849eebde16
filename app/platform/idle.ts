/** Runs work once animations and touches leave time for it. The answer calls it off, as long as it has not begun. */
export function whenIdle(work: () => void) {
  // Not every browser can tell when it is idle.
  if (!('requestIdleCallback' in globalThis)) {
    const timer = setTimeout(work);
    return () => clearTimeout(timer);
  }
  const request = requestIdleCallback(work, { timeout: 1000 });
  return () => cancelIdleCallback(request);
}
