const start = globalThis.setTimeout;
type Start = (run: () => void, time?: number, ...args: []) => unknown;
// No mock of jest's: the testing library would take it for a stopped clock.
const replace = (next: Start) => Object.assign(globalThis, { setTimeout: next });

/**
 * Lets waits of exactly these lengths end in a moment, until the test is over.
 * All other timers run as usual, so requests over real HTTP still work.
 */
export const shortenTimeouts = (waits: number | number[], instead = 20) =>
  void replace((run, time = 0, ...args) => start(run, [waits].flat().includes(time) ? instead : time, ...args));

const repeat = globalThis.setInterval;
/** The same for what repeats itself at exactly these intervals. */
export const shortenIntervals = (waits: number | number[], instead = 20) =>
  void Object.assign(globalThis, {
    setInterval: (run: () => void, time = 0) => repeat(run, [waits].flat().includes(time) ? instead : time),
  });

/** How long the app waits after each failure in a row, where chance doesn't shorten that. */
export const BACKOFF_MS = [4000, 8000, 16_000, 32_000, 60_000, 60_000] as const;
export const fixRandom = () => void jest.spyOn(Math, 'random').mockReturnValue(0);
/** Lets what fails a few times be tried again in a moment, and waits of these lengths end. */
export function shortenRetries(...waits: number[]) {
  fixRandom();
  shortenTimeouts([...waits, ...BACKOFF_MS.slice(0, 4)]);
}

/** Holds back waits of exactly this length; the answer holds them, to be ended one by one. */
export function holdTimeouts(wait: number) {
  const held: (() => void)[] = [];
  replace((run, time, ...args) => (time === wait ? held.push(run) : start(run, time, ...args)));
  return held;
}
afterEach(() => {
  replace(start as Start);
  Object.assign(globalThis, { setInterval: repeat });
  if (jest.isMockFunction(Math.random)) jest.mocked(Math.random).mockRestore();
});
