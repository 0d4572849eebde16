/** Screens open without an animation here, so nothing has to wait but what is drawn now. */
export function whenIdle(work: () => void) {
  const timer = setTimeout(work);
  return () => clearTimeout(timer);
}
