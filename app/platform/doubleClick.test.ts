/*
 * Plays a first tap at 1000 ms and a second one that varies in time, place and control, to check
 * which second taps are stray.
 */
import { isStray } from './doubleClick';

const start = {};
const end = {};
const at = (timestamp: number, pageY = 700) => ({ timestamp, pageX: 200, pageY });

test.each<[what: string, touch: object, control: object, justCame: boolean, isStray: boolean]>([
  ['on what has come in its place', at(1150), end, false, true],
  ['on the same control, such as a plus', at(1150), start, false, false],
  ['elsewhere', at(1150, 300), end, false, false],
  ['later', at(1600), end, false, false],
  ['later, on what has come a moment ago', at(9000), end, true, true],
  ['by a screen reader', {}, end, true, false],
])('a second tap %s', (_, touch, control, justCame, expected) => {
  // Replaces the `last` of the case before, so that the tap at 1000 comes 1000 ms after this one
  // and is no double tap.
  isStray(at(0), {});
  expect(isStray(at(1000), start)).toBe(false);
  expect(isStray(touch, control, justCame)).toBe(expected);
});
