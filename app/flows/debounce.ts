/** In a large class events pour in. Those that come so soon after others are handed on together. */
export const BURST_MS = 250;
/** Only then is it known whether more events follow. */
const CALM = BURST_MS + 50;
/** Where they never end, something has to be seen of them all the same. */
const LONGEST = 2000;

/** Does something once events have been calm for a moment: of several calls only the last one counts. */
export function debounce<Args extends unknown[]>(act: (...args: Args) => void) {
  let waiting: ReturnType<typeof setTimeout> | undefined;
  let since = 0;
  return (...args: Args) => {
    if (waiting === undefined) since = Date.now();
    clearTimeout(waiting);
    const left = since + LONGEST - Date.now();
    waiting = setTimeout(
      () => {
        waiting = undefined;
        act(...args);
      },
      Math.max(0, Math.min(CALM, left)),
    );
  };
}
