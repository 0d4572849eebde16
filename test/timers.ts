/**
 * Lets waits of exactly this length end in a moment, until the test is over.
 * All other timers run as usual, so requests over real HTTP still work.
 */
export function hurry(wait: number, instead = 20) {
  const start = globalThis.setTimeout;
  jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((run: () => void, time?: number, ...args: []) =>
      start(run, time === wait ? instead : time, ...args)) as never);
}
/** Holds back waits of exactly this length; the answer holds them, to be ended one by one. */
export function hold(wait: number) {
  const start = globalThis.setTimeout;
  const held: (() => void)[] = [];
  jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((run: () => void, time?: number, ...args: []) =>
      time === wait ? held.push(run) : start(run, time, ...args)) as never);
  return held;
}
afterEach(() => jest.restoreAllMocks());
