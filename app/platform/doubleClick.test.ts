import { isStray } from './doubleClick';

const start = {};
const end = {};
const at = (timestamp: number, pageY = 700) => ({ timestamp, pageX: 200, pageY });

test.each<[what: string, first: object | undefined, touch: object, control: object | undefined, isStray: boolean]>([
  ['on what has come in its place', start, at(1150), end, true],
  ['on the same control, such as a plus', start, at(1150), start, false],
  ['on one that takes a single tap', undefined, at(1150), undefined, true],
  ['elsewhere', start, at(1150, 300), end, false],
  ['later', start, at(1600), end, false],
  ['by a screen reader', start, {}, end, false],
])('a second tap %s', (_, first, touch, control, expected) => {
  isStray(at(0), {});
  expect(isStray(at(1000), first)).toBe(false);
  expect(isStray(touch, control)).toBe(expected);
});
