import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { hold } from '../../../test/timers';
import { CustomPressable } from '../basics/CustomPressable';
import { PagedList } from './PagedList';

const pressed: string[] = [];
let timestamp = 0;
const list = (names: string, changed: { narrowedBy?: string; mode?: string } = {}) => (
  <PagedList
    {...changed}
    data={[...names]}
    keyExtractor={(name) => name}
    renderItem={({ item }) => <CustomPressable aria-label={item} onPress={() => pressed.push(item)} />}
  />
);
async function touch(names: string) {
  pressed.length = 0;
  for (const name of names) {
    timestamp += 1000;
    await fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 9, pageY: 9, timestamp } });
  }
  return pressed.join('');
}

test('rows that others have moved take no touch that was aimed at what lay there', async () => {
  const moments = hold(500);
  await render(list('abcd'));
  expect(await touch('abcd')).toBe('abcd');
  await screen.rerender(list('abcde'));
  expect(await touch('abcde')).toBe('abcde');
  await screen.rerender(list('anbce'));
  expect(await touch('anbce')).toBe('a');
  await act(() => moments.forEach((end) => void end()));
  expect(await touch('anbce')).toBe('anbce');
  // What the user changes themselves may be pressed at once.
  await screen.rerender(list('bce', { narrowedBy: 'x' }));
  expect(await touch('bce')).toBe('bce');
  await screen.rerender(list('ce', { narrowedBy: 'x', mode: 'choosing' }));
  expect(await touch('ce')).toBe('ce');
});
