const start = globalThis.setTimeout;
type Start = (run: () => void, time?: number, ...args: []) => unknown;
// No mock of jest's: the testing library would take it for a stopped clock.
const replace = (next: Start) => Object.assign(globalThis, { setTimeout: next });

/**
 * Lets waits of exactly this length end in a moment, until the test is over.
 * All other timers run as usual, so requests over real HTTP still work.
 */
export const hurry = (wait: number, instead = 20) =>
  void replace((run, time, ...args) => start(run, time === wait ? instead : time, ...args));

/** Holds back waits of exactly this length; the answer holds them, to be ended one by one. */
export function hold(wait: number) {
  const held: (() => void)[] = [];
  replace((run, time, ...args) => (time === wait ? held.push(run) : start(run, time, ...args)));
  return held;
}
afterEach(() => void replace(start as Start));
