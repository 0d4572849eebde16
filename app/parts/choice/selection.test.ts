/*
 * Checks that extra ids count against a full selection and that toggling keeps the order of
 * choice.
 */
import { isAllChosen, toggled } from './selection';

const options = [{ id: 'a' }, { id: 'b' }];

// The third case has as many ids as there are options, so comparing sizes is not enough.
test.each([
  [['b', 'a'], true],
  [['a'], false],
  [['a', 'elsewhere'], false],
  [['a', 'b', 'elsewhere'], false],
])('whether %j selects all options: %s', (chosen, expected) => {
  expect(isAllChosen(options, chosen)).toBe(expected);
});

test('a new selection is added at the end, and toggling it again removes it', () => {
  expect(toggled(['b'], 'a')).toEqual(['b', 'a']);
  expect(toggled(['b', 'a'], 'b')).toEqual(['a']);
});
