/*
 * Presses a select with two options inside a `LayerHost` and counts the radio rows that appear:
 * two if it is enabled, none if disabled.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { LayerHost } from '../dialogs/Layer';
import { CustomSelect } from './CustomSelect';

test.each([
  [false, 2],
  [true, 0],
])('a select opens unless it is disabled (%s)', async (disabled, choices) => {
  // The array index becomes the value, so `value={0}` selects the first option.
  const data = ['30天', '永久'].map((label, value) => ({ label, value }));
  await render(
    <LayerHost>
      <CustomSelect data={data} value={0} disabled={disabled} />
    </LayerHost>,
  );
  await userEvent.press(screen.getByRole('button'));
  expect(screen.queryAllByRole('radio')).toHaveLength(choices);
});
