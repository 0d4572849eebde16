import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { eventsAreBack } from '#/net/line';
import { hold, leaveNothingToChance, PACE } from '../../../test/timers';
import { CustomImage } from './CustomImage';

const cover = { uri: 'http://school/cover' };
const picture = () => screen.getByTestId('cover');
const fail = () => fireEvent(picture(), 'error', {});

test.each([
  { what: 'after a while', source: cover },
  { what: 'when the line is back', source: cover, isBack: true },
  { what: 'after a while, if it is the one that stands for none', source: {} },
])('a picture that could not be had is asked for again $what', async ({ source, isBack }) => {
  leaveNothingToChance();
  const [first] = PACE;
  const waiting = hold(first);
  await render(<CustomImage testID="cover" source={source} defaultSource={7} />);
  const before = picture();
  await fail();
  expect(picture().props.source).toBe(7);
  await act(async () => (isBack ? eventsAreBack() : waiting[0]?.()));
  await waitFor(() => expect(picture()).not.toBe(before));
  expect(picture().props.source).toEqual(source === cover ? cover : 7);
});

test('a picture that nobody has is not asked for without end', async () => {
  leaveNothingToChance();
  await render(<CustomImage testID="cover" source={cover} defaultSource={7} />);
  for (const time of PACE.slice(0, 3)) {
    const waiting = hold(time);
    await fail();
    await act(async () => waiting[0]?.());
    expect(picture().props.source).toEqual(cover);
  }
  const waiting = hold(PACE[3]);
  await fail();
  expect(waiting).toEqual([]);
});
