import { watchRecorder } from './recorder';

type Options = Partial<Parameters<typeof watchRecorder>[0]>;

/** Somebody with a film of 100 seconds, by a clock of its own. */
function watching({ takes = [], ...options }: Options & { takes?: boolean[] } = {}) {
  let time = 0;
  const sent: number[][] = [];
  const onWatched = jest.fn();
  const recorder = watchRecorder({
    now: () => time * 1000,
    role: () => 1,
    before: {},
    askBefore: async () => undefined,
    send: async (seconds, { played }) => {
      sent.push([seconds, played]);
      return takes.shift() ?? true;
    },
    onWatched,
    ...options,
  });
  const pass = (seconds: number, played = time + seconds) => {
    time += seconds;
    recorder.at({ played, duration: 100 });
  };
  return { recorder, pass, sent, onWatched };
}
/** What asking brings, one time after the other. */
const answers =
  (...found: (object | undefined)[]) =>
  () =>
    Promise.resolve(found.shift());
type Watching = ReturnType<typeof watching>;

test.each<[string, Options & { takes?: boolean[] }, (now: Watching) => Promise<void>, number[][]]>([
  [
    'each part counts at the rate at which it was played',
    {},
    async ({ recorder, pass }) => {
      pass(10);
      recorder.turn(2);
      pass(20, 50);
      await recorder.report();
    },
    [[50, 50]],
  ],
  [
    'what the school did not take is reported again, also when nothing was watched since',
    { takes: [false, false, true] },
    async ({ recorder, pass }) => {
      pass(30);
      await recorder.report();
      pass(30);
      await recorder.pause();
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
    'a pause that is told twice, and the screen that closes after it, report once',
    {},
    async ({ recorder, pass }) => {
      pass(7);
      await Promise.all([recorder.pause(), recorder.pause()]);
      pass(100, 7);
      await recorder.leave();
    },
    [[7, 7]],
  ],
  [
    'nobody watches while it waits for data',
    {},
    async ({ recorder, pass }) => {
      pass(10);
      recorder.hold();
      pass(500, 10);
      recorder.start();
      pass(5, 15);
      await recorder.pause();
    },
    [[15, 15]],
  ],
  [
    'who leaves at once has not watched',
    { least: 0.01 },
    async ({ recorder, pass }) => {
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
    'a place that was reached before is not lost when it comes late',
    { before: undefined, askBefore: async () => ({ played: 80, watched_duration: 80 }) },
    async ({ recorder, pass }) => {
      pass(30);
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
    'nor when it could not be had several times',
    { before: undefined, askBefore: answers(undefined, undefined, { played: 80 }) },
    async ({ recorder, pass }) => {
      for (const _ of [1, 2, 3]) {
        pass(10);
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

test.each([
  ['all of it', { watched_duration: 0 }, 95, 95, 1, true],
  ['the rest of it', { watched_duration: 60 }, 35, 95, 1, true],
  ['the rest, of which the school told late', undefined, 35, 95, 1, true],
  ['too little', { watched_duration: 0 }, 94, 95, 1, false],
  ['much, but not its end', { watched_duration: 95 }, 20, 94, 1, false],
  ['all of it, as a teacher', { watched_duration: 0 }, 95, 95, 4, false],
])('somebody who has watched %s', async (_, before, seconds, played, role, enough) => {
  const askBefore = async () => ({ watched_duration: 60 });
  const { recorder, pass, onWatched } = watching({ before, askBefore, role: () => role });
  recorder.start();
  pass(seconds, played);
  await recorder.report();
  expect(onWatched).toHaveBeenCalledTimes(enough ? 1 : 0);
});

test('a sound that has ended is back at its start, and was heard all the same', async () => {
  const { recorder, pass, sent, onWatched } = watching();
  recorder.start();
  pass(100, 0);
  await recorder.end();
  expect(sent).toEqual([[100, 0]]);
  expect(onWatched).toHaveBeenCalled();
});
