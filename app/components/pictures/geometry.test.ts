/*
 * Checks the arithmetic that places, drags, turns and zooms a previewed picture, without rendering
 * anything.
 */
import { drag, fit, quarterTurn, zoom } from './geometry';

const box = { width: 300, height: 300 };
const wide = { width: 2000, height: 1000 };

// Turned by 270°, the wide picture counts as 1000 × 2000: the ratio is min(300 / 1000, 300 / 2000)
// = 0.15, and the size before the turn is 300 × 150.
test.each([
  ['a wide picture', wide, 0, { width: 300, height: 150, left: 0, top: 75 }],
  ['the same, turned: it covers 150 × 300', wide, 270, { width: 300, height: 150, left: 0, top: 75 }],
  ['a small, high one', { width: 10, height: 40 }, 180, { width: 75, height: 300, left: 112.5, top: 0 }],
])('fits %s into its box', (_, picture, angle, place) => {
  expect(fit(picture, box, angle)).toEqual({ ...place, scale: 1 });
});

test('a turned picture uses the length of its box', () => {
  // `left` is negative since the placement describes the picture before its turn: 600 wide in a
  // box of 300, so (300 - 600) / 2 = -150.
  expect(fit(wide, { width: 300, height: 600 }, 90)).toEqual({
    width: 600,
    height: 300,
    left: -150,
    top: 150,
    scale: 1,
  });
});

test('four quarter turns lead back', () => {
  const turns = [0, 1, 2, 3].reduce((angles) => [...angles, quarterTurn(angles.at(-1) ?? 0)], [0]);
  expect(turns).toEqual([0, 270, 180, 90, 0]);
});

/** Where a point of the picture, given as a share of its size, lies in the box. */
const onScreen = ({ left, top, width, height, scale }: ReturnType<typeof fit>, x: number, y: number) => [
  left + width / 2 + (x - 0.5) * width * scale,
  top + height / 2 + (y - 0.5) * height * scale,
];

test('zooming keeps the point between the fingers in place, and stops at twice the size', () => {
  const before = drag(fit(wide, box, 0), { x: 0, y: 0 }, { x: 20, y: -10 });
  const [x = 0, y = 0] = onScreen(before, 0.25, 0.8);
  const after = zoom(zoom(before, { x, y }, 1.3), { x, y }, 1.2);
  // 1.3 × 1.2 stays below the limit of 2, so nothing is cut off yet.
  expect(after.scale).toBeCloseTo(1.56);
  expect(onScreen(after, 0.25, 0.8)).toEqual([expect.closeTo(x), expect.closeTo(y)]);

  const largest = zoom(after, { x, y }, 9);
  expect(largest.scale).toBe(2);
  // At the limit the scale can't grow, so the ratio is 1 and another center moves nothing.
  expect(zoom(largest, { x: 5, y: 5 }, 3)).toEqual(largest);
});
