import { isAllChosen, toggled } from './selection';

const options = [{ id: 'a' }, { id: 'b' }];

test.each([
  [['b', 'a'], true],
  [['a'], false],
  [['a', 'elsewhere'], false],
  [['a', 'b', 'elsewhere'], false],
])('whether %j are all that are offered: %s', (chosen, expected) => {
  expect(isAllChosen(options, chosen)).toBe(expected);
});

test('whoever is ticked comes last, and goes with the next tick', () => {
  expect(toggled(['b'], 'a')).toEqual(['b', 'a']);
  expect(toggled(['b', 'a'], 'b')).toEqual(['a']);
});
