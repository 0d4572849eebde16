/*
 * Pins how limitText counts and cuts: lengths are in UTF-16 units, so 😀 takes two and a limit of 3
 * drops it whole.
 */
import { limitText } from './checks';
import { toast_cancel } from './toast';

afterAll(toast_cancel);

test.each([
  ['高等数学', 4, '高等数学'],
  ['高等数学A', 4, '高等数学'],
  ['数学😀', 3, '数学'],
])('limitText cuts %s to %d characters, and splits no emoji', (text, max, cut) => {
  expect(limitText(text, max, '太长')).toBe(cut);
});
