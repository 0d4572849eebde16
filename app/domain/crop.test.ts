/*
 * Checks that the crop square stays inside the picture when it is moved or zoomed.
 */
import { largestSquare, moveCrop, zoomCrop } from './crop';

const picture = { width: 400, height: 300 };
const whole = largestSquare(picture);

// At the limit the side is 300 / 5 = 60. The centre stays put, so x is 50 + (300 - 60) / 2 = 170.
test.each([
  ['at first', whole, { x: 50, y: 0, side: 300 }],
  ['moved beyond the edge', moveCrop(whole, 80, 20, picture), { x: 0, y: 0, side: 300 }],
  ['zoomed in twice', zoomCrop(whole, 2, picture), { x: 125, y: 75, side: 150 }],
  ['zoomed in to the limit', zoomCrop(whole, 100, picture), { x: 170, y: 120, side: 60 }],
  ['zoomed out from a corner', zoomCrop({ x: 0, y: 0, side: 150 }, 0.1, picture), { x: 0, y: 0, side: 300 }],
])('the square stays inside the picture: %s', (_, square, expected) => expect(square).toEqual(expected));
