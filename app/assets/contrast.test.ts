/*
 * Pins both outcomes of underWhite: a dark enough colour returns unscaled, a lighter one darkened.
 */
import { underWhite } from './contrast';
import { colors } from './theme';

test.each([
  ['a dark colour stays', colors.DEEPGREEN, 'rgb(22, 124, 128)'],
  ['a light one gets darker', colors.LIGHTGREEN, 'rgb(62, 122, 111)'],
])('%s', (_, color, ground) => {
  expect(underWhite(color)).toBe(ground);
});
