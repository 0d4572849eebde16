const { setTimeout, setInterval } = globalThis;
type SetTimeout = (run: () => void, time?: number, ...args: []) => unknown;
// Not a Jest mock: the testing library would take that for fake timers.
const replace = (next: SetTimeout) => Object.assign(globalThis, { setTimeout: next });

/**
 * Shortens timeouts of exactly these lengths, until the test is over. All other timers run as usual, so requests over
 * real HTTP still work.
 */
export const shortenTimeouts = (waits: number | number[], instead = 20) =>
  void replace((run, time = 0, ...args) => setTimeout(run, [waits].flat().includes(time) ? instead : time, ...args));

/** The same for intervals. */
export const shortenIntervals = (waits: number | number[], instead = 20) =>
  void Object.assign(globalThis, {
    setInterval: (run: () => void, time = 0) => setInterval(run, [waits].flat().includes(time) ? instead : time),
  });

/** The backoff after each failure in a row, without jitter. */
export const BACKOFF_MS = [4000, 8000, 16_000, 32_000, 60_000, 60_000] as const;
export const fixRandom = () => void jest.spyOn(Math, 'random').mockReturnValue(0);
/** Shortens the backoff of the first retries, and timeouts of these lengths. */
export function shortenRetries(...waits: number[]) {
  fixRandom();
  shortenTimeouts([...waits, ...BACKOFF_MS.slice(0, 4)]);
}

/** Holds timeouts of exactly this length. Returns their callbacks, which the test can call one by one. */
export function holdTimeouts(wait: number) {
  const held: (() => void)[] = [];
  replace((run, time, ...args) => (time === wait ? held.push(run) : setTimeout(run, time, ...args)));
  return held;
}
afterEach(() => {
  replace(setTimeout as SetTimeout);
  Object.assign(globalThis, { setInterval });
  if (jest.isMockFunction(Math.random)) jest.mocked(Math.random).mockRestore();
});
