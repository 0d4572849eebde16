/*
 * Checks how taps on the stars turn into ratings: when a repeated tap clears, when a quick second
 * tap counts, and which rating shows while answers are still on their way.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { StarRatingView } from './StarRatingView';

const tap = (star: number) => fireEvent.press(screen.getByRole('radio', { name: `${star}星` }));
/**
 * Position and time are given because the time between two presses decides whether they are a
 * double tap.
 */
const touch = (star: number, timestamp: number) =>
  fireEvent.press(screen.getByRole('radio', { name: `${star}星` }), {
    nativeEvent: { pageX: 20 * star, pageY: 400, timestamp },
  });
/**
 * Throws when no star is checked, so it can't be used for a cleared rating.
 */
const shown = () => screen.getByRole('radio', { checked: true }).props.accessibilityLabel;

test('tapping the current rating clears it, but a double tap does not', async () => {
  const picked: number[] = [];
  await render(<StarRatingView canPick pickStar={(star) => picked.push(star)} />);
  await touch(5, 10_000);
  // 250 ms after the first touch it is ignored; the touch at 11,000 comes 750 ms after this one
  // and clears.
  await touch(5, 10_250);
  expect(picked).toEqual([5]);
  await touch(5, 11_000);
  expect(picked).toEqual([5, 0]);
});

test('a quick tap on another star corrects the rating', async () => {
  const picked: number[] = [];
  await render(<StarRatingView canPick pickStar={(star) => picked.push(star)} />);
  await touch(5, 20_000);
  await touch(4, 20_100);
  expect(picked).toEqual([5, 4]);
});

test('a corrected rating stays when the first one is saved, and reverts to that if it is refused', async () => {
  // Keeps the resolver of each rating sent, so that the test decides when each is answered.
  const answers: ((accepted: boolean) => void)[] = [];
  const pickStar = () => new Promise<boolean>((resolve) => answers.push(resolve));
  const view = (stars: number) => <StarRatingView canPick stars={stars} pickStar={pickStar} />;
  await render(view(0));
  await tap(5);
  await tap(2);
  await screen.rerender(view(5));
  await act(async () => answers[0]?.(true));
  expect(shown()).toBe('2星');
  await act(async () => answers[1]?.(false));
  expect(shown()).toBe('5星');
});
