/** Screens open without an animation in browsers: the next tick is soon enough. */
export function whenIdle(work: () => void) {
  const timer = setTimeout(work);
  return () => clearTimeout(timer);
}
