export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

const MAX_BACKOFF_MS = 60_000;
/** Exponential backoff with jitter: the delay before the next try, after this many failures in a row. */
export const backoffDelay = (failures = 1) => Math.min(2000 * 2 ** failures, MAX_BACKOFF_MS) * (1 - Math.random() / 2);
