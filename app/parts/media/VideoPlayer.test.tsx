/*
 * Drives the player through its buttons, with a fake film and a clock that the tests advance by
 * hand. `open` mounts the player and returns the film, the clock and readers for what was
 * reported. The first test follows one film through start, stalls, end and failure, so its later
 * numbers depend on the earlier steps. The second checks which source and start position the film
 * gets from the data.
 */
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { startFlows } from '../../../test/app';
import { players } from '../../../test/players';
import { VideoPlayer } from './VideoPlayer';

const names = [
  'onPrepareDone',
  'onPlayFirstStarted',
  'onPlayResume',
  'onPlayPause',
  'onPlayCompleted',
  'onWaiting',
  'onRateChange',
  'onFullScreenChange',
  'onError',
];

/** A video of a minute on a phone, and its events since the last check. */
async function open(data: Parameters<typeof VideoPlayer>[0]['data']) {
  await startFlows();
  jest.useFakeTimers();
  const eventLog: string[] = [];
  const listeners = Object.fromEntries(
    names.map((name) => [
      name,
      (event?: object) => void eventLog.push([name, ...Object.values(event ?? {})].join(' ')),
    ]),
  );
  const progress = jest.fn();
  await render(<VideoPlayer data={data} onPlayingProgress={progress} {...listeners} />);
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const pass = (seconds: number) => act(async () => void jest.advanceTimersByTime(seconds * 1000));
  await pass(0.1);
  const film = players.at(-1);
  if (!film) throw new Error('no film was opened');
  return {
    film,
    pass,
    // Empties the log as it reads, so the next check sees new events alone, and an event that
    // fires twice shows up twice.
    takeEvents: () => eventLog.splice(0).join(),
    percent: () => Math.round(progress.mock.lastCall?.[0].progress),
    // The controls hide after four seconds of playing and then take no touches, so a touch on the
    // film brings them back first.
    press: async (name: string) => {
      await user.press(screen.getByTestId('film'));
      await user.press(screen.getByRole('button', { name }));
    },
  };
}

test('a video reports each of its events once', async () => {
  const { film, pass, takeEvents, percent, press } = await open({ play_auth: 'film', played: 30 });
  expect(takeEvents()).toBe('onPrepareDone 60000');
  await press('播放');
  expect(takeEvents()).toBe('onPlayFirstStarted');
  // The film starts at 30 of 60 seconds, so 6 more make 36, which is 60 %.
  await pass(6);
  expect(percent()).toBe(60);

  await act(async () => film.stall());
  await act(async () => film.recover());
  expect(takeEvents()).toBe('onWaiting true,onWaiting false');
  await act(async () => film.stall());
  await press('暂停');
  await act(async () => film.recover());
  expect(takeEvents()).toBe('onWaiting true,onPlayPause,onPlayResume');

  await press('倍速');
  await press('全屏');
  await press('退出全屏');
  expect(takeEvents()).toBe('onRateChange 1.25,onFullScreenChange true,onFullScreenChange false');
  await pass(30);
  expect([takeEvents(), percent()]).toEqual(['onPlayCompleted', 100]);
  await press('播放');
  // At rate 1.25, 6 seconds on the clock play 7.5 of the film: 12.5 %, rounded to 13.
  await pass(6);
  expect([takeEvents(), percent()]).toEqual(['onPlayResume', 13]);
  await act(async () => film.fail('no line'));
  expect(takeEvents()).toBe('onPlayPause,onError no line');
  await press('播放');
  // Rate and position outlast the failure: 7.5 seconds before it and 7.5 after make 15 of 60, or
  // 25 %.
  await pass(6);
  expect([takeEvents(), percent()]).toEqual(['onPrepareDone 60000,onPlayResume', 25]);
});

test.each([
  ['is public', { play_auth: 'film', private_url: '', isPrivate: false }, { uri: 'film' }],
  [
    "has a copy in the phone's network",
    { play_auth: 'film', private_url: 'copy', isPrivate: true, referer: 'https://m.school' },
    { uri: 'copy', headers: { Referer: 'https://m.school' } },
  ],
])('the source of a video that %s', async (_, data, source) => {
  const { film } = await open({ ...data, played: 60 });
  expect(film.source).toEqual(source);
  // A video that was played to its end starts from the beginning.
  expect(film.currentTime).toBe(0);
});
