/*
 * Tests the recorder alone, without a player or a server. `watching` builds one whose clock, role,
 * earlier record and sending are replaced, and `pass` moves clock and position together or apart.
 * The table of stories plays a course of events and compares what was sent, as pairs of seconds
 * watched and position. The tests after it check when a video or sound counts as watched.
 */
import { watchRecorder } from './recorder';

type Options = Partial<Parameters<typeof watchRecorder>[0]>;

/** A recorder for a video of 100 seconds, with a clock that the test controls. */
function watching({ results = [], ...options }: Options & { results?: boolean[] } = {}) {
  // Counted in seconds, while the recorder's clock gives milliseconds.
  let time = 0;
  const sent: number[][] = [];
  const onWatched = jest.fn();
  const recorder = watchRecorder({
    now: () => time * 1000,
    role: () => 1,
    previous: {},
    loadPrevious: async () => undefined,
    send: async (seconds, { played }) => {
      // Failed attempts are logged too. `results` gives the outcomes in order, and once it is used
      // up sending succeeds.
      sent.push([seconds, played]);
      return results.shift() ?? true;
    },
    onWatched,
    ...options,
  });
  // By default the position equals the clock, as when playing from the start at normal rate. A
  // given `played` separates them, for a faster rate or a standstill.
  const pass = (seconds: number, played = time + seconds) => {
    time += seconds;
    recorder.setPosition({ played, duration: 100 });
  };
  return { recorder, pass, sent, onWatched };
}
/** Returns the given records one after the other. */
const answers =
  (...records: (object | undefined)[]) =>
  () =>
    Promise.resolve(records.shift());
type Watching = ReturnType<typeof watching>;

test.each<[string, Options & { results?: boolean[] }, (now: Watching) => Promise<void>, number[][]]>([
  [
    'each part counts at the rate at which it was played',
    {},
    async ({ recorder, pass }) => {
      pass(10);
      recorder.setRate(2);
      // 10 seconds at rate 1 and 20 at rate 2 make 10 + 40 = 50.
      pass(20, 50);
      await recorder.report();
    },
    [[50, 50]],
  ],
  [
    'a failed report is repeated, also if nothing was watched since',
    { results: [false, false, true] },
    async ({ recorder, pass }) => {
      pass(30);
      await recorder.report();
      pass(30);
      await recorder.pause();
      // The report and the pause have both failed, so this sends again, with 0 new seconds at
      // position 60. It succeeds, which leaves nothing for the second call.
      await recorder.leave();
      await recorder.leave();
    },
    [
      [30, 30],
      [30, 60],
      [0, 60],
    ],
  ],
  [
    'two pause events and closing the screen send one report',
    {},
    async ({ recorder, pass }) => {
      pass(7);
      await Promise.all([recorder.pause(), recorder.pause()]);
      // The clock runs on for 100 seconds after the pause, but the position stays at 7, and
      // nothing is added.
      pass(100, 7);
      await recorder.leave();
    },
    [[7, 7]],
  ],
  [
    'buffering does not count as watching',
    {},
    async ({ recorder, pass }) => {
      pass(10);
      recorder.stopCounting();
      // These 500 seconds fall between `stopCounting` and `start`, so 10 + 5 = 15 remain.
      pass(500, 10);
      recorder.start();
      pass(5, 15);
      await recorder.pause();
    },
    [[15, 15]],
  ],
  [
    'the night does not count if the computer sleeps, but time does in which a hidden page plays on',
    {},
    async ({ recorder, pass }) => {
      pass(10);
      // The clock jumps by 30,000 seconds but the position by 1, so 1 counts. In the next step
      // both advance by 60, and all 60 count: 10 + 1 + 60 = 71.
      pass(30_000, 11);
      pass(60, 71);
      await recorder.pause();
    },
    [[71, 71]],
  ],
  [
    'leaving at once does not count as watching',
    { minShare: 0.01 },
    async ({ recorder, pass }) => {
      // The share of 0.01 is 1 second of 100, and 0.9 stays below it.
      pass(0.9);
      await recorder.leave();
    },
    [],
  ],
  [
    'special roles are not recorded',
    { role: () => 5 },
    async ({ recorder, pass }) => {
      pass(30);
      await recorder.report();
    },
    [],
  ],
  [
    'the previous position is not lost if it loads late',
    { previous: undefined, loadPrevious: async () => ({ played: 80, watched_duration: 80 }) },
    async ({ recorder, pass }) => {
      pass(30);
      // Position 30 lies behind the loaded 80, so 80 is sent; the later 90 is ahead of it and goes
      // out as it is.
      await recorder.report();
      pass(30, 90);
      await recorder.report();
    },
    [
      [30, 80],
      [30, 90],
    ],
  ],
  [
    'the previous position is not lost if it loads only after several attempts',
    { previous: undefined, loadPrevious: answers(undefined, undefined, { played: 80 }) },
    async ({ recorder, pass }) => {
      for (const _ of [1, 2, 3]) {
        pass(10);
        // The first two attempts load no record and send nothing. The third does, and reports the
        // 30 seconds gathered so far at once.
        await recorder.report();
      }
    },
    [[30, 80]],
  ],
])('%s', async (_, options, story, reports) => {
  const now = watching(options);
  now.recorder.start();
  await story(now);
  expect(now.sent).toEqual(reports);
});

// Enough means 95 of the 100 seconds, with earlier ones included, and a position of at least 95:
// 60 + 35 passes, 94 fails, and 95 + 20 fails at position 94.
test.each([
  ['all of it', { watched_duration: 0 }, 95, 95, 1, true],
  ['the rest of it', { watched_duration: 60 }, 35, 95, 1, true],
  ['the rest, if the previous record loads late', undefined, 35, 95, 1, true],
  ['too little', { watched_duration: 0 }, 94, 95, 1, false],
  ['much, but not its end', { watched_duration: 95 }, 20, 94, 1, false],
  ['all of it, as a teacher', { watched_duration: 0 }, 95, 95, 4, false],
])('whether a user has watched enough: %s', async (_, previous, seconds, played, role, isEnough) => {
  // Matters in the row without a previous record, where the 60 seconds come from here.
  const loadPrevious = async () => ({ watched_duration: 60 });
  const { recorder, pass, onWatched } = watching({ previous: previous, loadPrevious: loadPrevious, role: () => role });
  recorder.start();
  pass(seconds, played);
  await recorder.report();
  expect(onWatched).toHaveBeenCalledTimes(isEnough ? 1 : 0);
});

test('a sound that has ended is back at its start, but counts as played', async () => {
  const { recorder, pass, sent, onWatched } = watching();
  recorder.start();
  pass(100);
  // Back to the start without any time passing, as a sound does at its end. The report then says
  // 0, yet the sound still counts as played.
  pass(0, 0);
  await recorder.end();
  expect(sent).toEqual([[100, 0]]);
  expect(onWatched).toHaveBeenCalled();
});
