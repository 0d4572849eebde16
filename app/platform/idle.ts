/** Runs work when the app is idle. Returns a function that cancels it if it has not begun. */
export function whenIdle(work: () => void) {
  // Not every environment has it.
  if (!('requestIdleCallback' in globalThis)) {
    const timer = setTimeout(work);
    return () => clearTimeout(timer);
  }
  const request = requestIdleCallback(work, { timeout: 1000 });
  return () => cancelIdleCallback(request);
}
