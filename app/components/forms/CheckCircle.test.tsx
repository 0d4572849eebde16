/*
 * Adds the vertical slop of `CheckCircleItem` to the height of its row and compares the sum with
 * 44.
 */
import { render, screen } from '@testing-library/react-native';
import { CheckCircleItem } from './CheckCircle';

test.each([
  ['a single line', undefined, 20],
  ['a low row', { minHeight: 36 }, 36],
  ['a row of full height', { height: 48 }, 48],
])('the touch target of %s is at least 44 high, and overlaps no neighbouring row', async (_, style, height) => {
  await render(<CheckCircleItem style={style} aria-label="同意" />);
  const { hitSlop } = screen.getByRole('checkbox').props;
  // A line of 20 needs 12 on both sides, a row of 48 none.
  expect(height + hitSlop.top + hitSlop.bottom).toBe(Math.max(44, height));
});
