/*
 * Checks how a picture that failed to load falls back to the default one and is loaded again, with
 * timeouts that the tests collect and fire themselves.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { markStale } from '#/net/connectivity';
import { BACKOFF_MS, fixRandom, holdTimeouts } from '../../../test/timers';
import { CustomImage } from './CustomImage';

const cover = { uri: 'http://school/cover' };
const picture = () => screen.getByTestId('cover');
const fail = () => fireEvent(picture(), 'error', {});

test.each([
  { what: 'after a while', source: cover },
  { what: 'when the connection returns', source: cover, isBack: true },
  { what: 'after a while, if it is the default picture', source: {} },
])('a picture that failed to load is retried $what', async ({ source, isBack }) => {
  fixRandom();
  const [first] = BACKOFF_MS;
  const waiting = holdTimeouts(first);
  await render(<CustomImage testID="cover" source={source} defaultSource={7} />);
  // A retry mounts a new `Image` under another key, so a different instance proves that it has
  // happened.
  const before = picture();
  await fail();
  expect(picture().props.source).toBe(7);
  await act(async () => (isBack ? markStale() : waiting[0]?.()));
  await waitFor(() => expect(picture()).not.toBe(before));
  // An empty source has no address, so the default picture is itself the one that is mounted anew.
  expect(picture().props.source).toEqual(source === cover ? cover : 7);
});

test('a missing picture is not retried forever', async () => {
  fixRandom();
  await render(<CustomImage testID="cover" source={cover} defaultSource={7} />);
  for (const time of BACKOFF_MS.slice(0, 3)) {
    const waiting = holdTimeouts(time);
    await fail();
    await act(async () => waiting[0]?.());
    expect(picture().props.source).toEqual(cover);
  }
  // Three retries are used up by now, so `AutoRetry` sets no timer after this failure.
  const waiting = holdTimeouts(BACKOFF_MS[3]);
  await fail();
  expect(waiting).toEqual([]);
});
