import { setImmediate } from 'node:timers';

type Timer = { at: number; run: () => void };
const { setTimeout: start, clearTimeout: stop } = globalThis;

/**
 * Fake timers that jump to the next one as soon as all promises have settled, for tests that simulate minutes. Start
 * time and random numbers are the same each time. Real I/O can't be awaited.
 */
export function startClock(from = Date.UTC(2027, 0, 4, 8)) {
  const timers = new Map<number, Timer>();
  let [now, count, seed] = [from, 0, 1];
  Object.assign(globalThis, {
    setTimeout(run: (...args: unknown[]) => void, time = 0, ...args: unknown[]) {
      timers.set(++count, { at: now + Math.max(0, time), run: () => run(...args) });
      return count;
    },
    clearTimeout: (id: number) => void timers.delete(id),
  });
  jest.spyOn(Date, 'now').mockImplementation(() => now);
  jest.spyOn(Math, 'random').mockImplementation(() => {
    // Simpler generators fail requests seven times in a row.
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), seed | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  });
  const settled = () => new Promise<void>((resolve) => setImmediate(resolve));
  return {
    async run(time: number) {
      const end = now + time;
      for (await settled(); ; await settled()) {
        const [id, next] = [...timers].reduce(
          (first, timer) => (timer[1].at < first[1].at ? timer : first),
          [0, { at: end, run: () => undefined }],
        );
        now = next.at;
        if (!timers.delete(id)) return;
        next.run();
      }
    },
    stop() {
      Object.assign(globalThis, { setTimeout: start, clearTimeout: stop });
      jest.restoreAllMocks();
    },
  };
}
