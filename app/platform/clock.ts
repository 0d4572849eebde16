const SECOND_MS = 1000;
/** How many of the latest responses decide: a cache may send some with an old `Date`, but none with a future one. */
const MAX_MEASURED = 5;
let measured: number[] = [];

/**
 * Compares the device's clock with the `Date` header of a response, which has whole seconds; `sent` is when the request
 * left. Only what the latency can't explain counts as skew. Browsers may hide the header.
 */
export function measureClockSkew(date: string | null, sent: number) {
  const written = Date.parse(date ?? '');
  if (Number.isNaN(written)) return;
  const skew = Math.max(sent - written - SECOND_MS, 0) + Math.min(Date.now() - written, 0);
  measured = [skew, ...measured].slice(0, MAX_MEASURED);
}

/** By how many milliseconds the device's clock is ahead of the server's; `undefined` before the first response. */
export const clockSkew = () => (measured.length ? Math.min(...measured) : undefined);

/** The present time by the school's clock, which decides what has begun or ended. */
export const schoolNow = () => Date.now() - (clockSkew() ?? 0);
