/*
 * Plays a fake one-minute sound in the real component and reads the reports that reach the
 * school's fake server. `open` signs in a student, mounts the sound at second 20 and returns the
 * controls. The tests compare the reported seconds and positions, first over a full play to the
 * end, then after three ways in which playing is cut short.
 */
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { LEARN_TIME_OUT } from '#/flows/course/learning';
import { startAs, waitForIdle } from '../../../test/app';
import { players } from '../../../test/players';
import { school } from '../../../test/school';
import { WatchedAudio } from './WatchedAudio';

const HOUR = 3_600_000;

/** A student with a sound of a minute, of which 20 seconds were played before. */
async function open() {
  await startAs('13800000011');
  // The clock can be advanced, but also runs by itself, so that requests work.
  jest.useFakeTimers({ advanceTimers: true, doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  const record = { played: 20, watched_duration: 20 };
  const onWatched = jest.fn();
  const { unmount } = await render(
    <WatchedAudio
      url="talk"
      media_id="quote-math-talk"
      group_id="math"
      record={record}
      played={20}
      {...{ onWatched }}
    />,
  );
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const pass = (seconds: number) => act(async () => void jest.advanceTimersByTime(seconds * 1000));
  await pass(0.1);
  return {
    onWatched,
    unmount,
    pass,
    play: async () => user.press(screen.getByRole('button', { name: '播放' })),
    /** The reports so far: seconds played, and the position. */
    reports: async () => {
      // Reports are sent in the background, so they must have arrived before they are counted.
      await waitForIdle();
      const sent = (await school.requests('vod/duration')).map(({ body }) => body as Record<string, number>);
      return sent.map(({ watched_duration = 0, played }) => [Math.round(watched_duration), played]);
    },
  };
}

test('a sound resumes at its last position, reports every half minute, and counts as played at its end', async () => {
  const { pass, play, reports, onWatched } = await open();
  await play();
  await pass(30);
  // 30 seconds were played from second 20 on, hence position 50.
  expect(await reports()).toEqual([[30, 50]]);
  // Only 10 of these 12 seconds are left in the sound. At its end the position returns to 0 before
  // the last report goes out.
  await pass(12);
  expect(await reports()).toEqual([
    [30, 50],
    [10, 0],
  ]);
  // The earlier 20 seconds and the 30 and 10 of this session make up the whole minute.
  expect(onWatched).toHaveBeenCalledTimes(1);
  expect(screen.getByText('00:00')).toBeTruthy();
});

test.each<[string, (now: Awaited<ReturnType<typeof open>>) => unknown]>([
  ['the user has been inactive for long', () => DeviceEventEmitter.emit(LEARN_TIME_OUT)],
  ['playback fails', () => players.at(-1)?.fail('no line')],
  ['its screen closes', ({ unmount }) => unmount()],
])('nothing more is recorded once %s', async (_, happen) => {
  const now = await open();
  await now.play();
  await now.pass(10);
  await act(async () => void (await happen(now)));
  // An hour more on the clock must add nothing: the one report has the 10 seconds up to the event,
  // and position 20 + 10 = 30.
  await now.pass(HOUR / 1000);
  expect(await now.reports()).toEqual([[10, 30]]);
});
