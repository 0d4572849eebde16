/*
 * Checks which taps reach onPress, with a mocked clock that moves only when a test changes it.
 * Each accepted press adds its name to a shared list, and the tests compare that list with the
 * taps they expect to count.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { ClassButton } from './ClassButton';
import { CustomPressable } from './CustomPressable';

let pressed: string[] = [];
let now = 0;
beforeEach(() => {
  pressed = [];
  // The last tap is kept in a module variable that outlives a test. Ten seconds put it far outside
  // the 300 ms of a double tap.
  now += 10_000;
  jest.spyOn(Date, 'now').mockImplementation(() => now);
});
afterEach(() => jest.restoreAllMocks());

const touch = (name: string, pageY = 700) =>
  fireEvent.press(screen.getByRole('button', { name }), { nativeEvent: { pageX: 200, pageY, timestamp: now } });

// The first touch is at height 700. One at 710 is within the 30 points of a double tap, one at 300
// is not, and 350 ms is too late for one. The key is refused because the first control doesn't
// allow rapid taps: both must.
test.each<[what: string, name: string, after: number, pageY: number, counts: boolean]>([
  ['on the same control', '发布', 150, 710, false],
  ['on a button that has replaced it', '确定', 150, 710, false],
  ['on a key that has replaced it', '1', 150, 710, false],
  ['elsewhere', '确定', 150, 300, true],
  ['later', '发布', 350, 710, true],
])('whether a second touch counts: %s', async (_, name, after, pageY, counts) => {
  await render(
    <>
      <CustomPressable aria-label="发布" onPress={() => pressed.push('发布')} />
      <CustomPressable aria-label="确定" onPress={() => pressed.push('确定')} />
      <CustomPressable aria-label="1" allowsRapidTaps onPress={() => pressed.push('1')} />
    </>,
  );
  await touch('发布');
  now += after;
  await touch(name, pageY);
  expect(pressed).toEqual(counts ? ['发布', name] : ['发布']);
});

test('a key can be tapped quickly', async () => {
  await render(<CustomPressable aria-label="1" allowsRapidTaps onPress={() => pressed.push('1')} />);
  for (const _ of [1, 2, 3]) {
    now += 100;
    await touch('1');
  }
  expect(pressed).toEqual(['1', '1', '1']);
});

test('a button that replaces another ignores a tap meant for the old one', async () => {
  const button = (text: string) => <ClassButton text={text} onPress={() => pressed.push(text)} />;
  await render(button('开始'));
  now += 1000;
  await touch('开始');
  now += 1000;
  await screen.rerender(button('结束'));
  // The last tap was 1250 ms ago, so this is no double tap. It is ignored because the new text is
  // only 250 ms old.
  now += 250;
  await touch('结束');
  expect(pressed).toEqual(['开始']);
  // Presses by a screen reader have no position, and always count.
  await fireEvent.press(screen.getByRole('button'));
  expect(pressed).toEqual(['开始', '结束']);
  // The ignored tap does not block the next one.
  now += 100;
  // An ignored tap on a new button isn't recorded as the last one, so this tap isn't its second.
  await touch('结束');
  expect(pressed).toEqual(['开始', '结束', '结束']);
});

test('a button can be tapped after the clock was set back', async () => {
  await render(<ClassButton text="开始" onPress={() => pressed.push('开始')} />);
  // The button now seems to have appeared an hour in the future. Only the absolute difference is
  // beyond 300 ms.
  jest.mocked(Date.now).mockImplementation(() => now - 3_600_000);
  await touch('开始');
  expect(pressed).toEqual(['开始']);
});
