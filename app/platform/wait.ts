export const wait = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time));

const LONGEST = 60_000;
/**
 * How long to wait before something is tried again that has failed so many times in a row: longer each time, up to a
 * minute. Of many phones, each takes another time.
 */
export const backoffDelay = (failures = 1) => Math.min(2000 * 2 ** failures, LONGEST) * (1 - Math.random() / 2);
