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
afterEach(() => jest.restoreAllMocks());
