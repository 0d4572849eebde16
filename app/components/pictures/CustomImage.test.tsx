import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { eventsAreBack } from '#/net/line';
import { CustomImage } from './CustomImage';

const cover = { uri: 'http://school/cover' };
const shown = () => screen.getByTestId('cover').props.source;

test('a picture that could not be had is asked for again when the line is back', async () => {
  await render(<CustomImage testID="cover" source={cover} defaultSource={7} />);
  await fireEvent(screen.getByTestId('cover'), 'error', {});
  expect(shown()).toBe(7);
  await act(async () => eventsAreBack());
  await waitFor(() => expect(shown()).toEqual(cover));
});
