/** In a large class many events arrive at once. Those within this time are delivered together. */
export const BURST_MS = 250;
/** Longer than a burst, since more events may follow at its end. */
const DEBOUNCE_MS = BURST_MS + 50;
/** With events that never pause, the callback still runs after this time. */
const MAX_DEBOUNCE_MS = 2000;

/** Calls `act` once calls have paused, with the arguments of the last one. */
export function debounce<Args extends unknown[]>(act: (...args: Args) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let firstCallAt = 0;
  return (...args: Args) => {
    if (timer === undefined) firstCallAt = Date.now();
    clearTimeout(timer);
    const remaining = firstCallAt + MAX_DEBOUNCE_MS - Date.now();
    timer = setTimeout(
      () => {
        timer = undefined;
        act(...args);
      },
      Math.max(0, Math.min(DEBOUNCE_MS, remaining)),
    );
  };
}
