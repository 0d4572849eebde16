/*
 * Covers how typed text becomes a reported number, what the field shows meanwhile, and how the
 * steppers respect their bounds. Some tests keep the value fixed to isolate a single report;
 * `Score` and `Owner` feed the reported number back, as a real parent would.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { CustomStepper, NumberControlGrid } from './CustomStepper';
import { InputNumber } from './InputNumber';

const MINUTES = { min: 1, max: 999 };

// Trailing letters are dropped by `parseFloat`, and an empty text counts as the minimum. Halves
// round away from zero, hence -3. The last case guards against binary fractions: 1.005 * 100 is
// slightly below 100.5 and would round to 1 without the correction.
test.each([
  ['0', MINUTES, 1],
  ['1500', MINUTES, 999],
  ['12.6', MINUTES, 13],
  ['12a', MINUTES, 12],
  ['', MINUTES, 1],
  ['', {}, Number.MIN_SAFE_INTEGER],
  ['-2.5', {}, -3],
  ['1.005', { precision: 2 }, 1.01],
])('"%s" within %j is reported as %d', async (typed, limits, reported) => {
  const onChange = jest.fn();
  await render(<InputNumber aria-label="数" value="5" onChange={onChange} {...limits} />);
  await fireEvent.changeText(screen.getByLabelText('数'), typed);
  expect(onChange.mock.calls).toEqual([[reported]]);
});

/**
 * Keeps "no score" as `undefined`, apart from a score of 0.
 */
function Score() {
  const [score, setScore] = useState<number | undefined>(7);
  const value = score === undefined ? '' : String(score);
  return <InputNumber aria-label="数" value={value} min={0} onChange={setScore} onEmpty={() => setScore(undefined)} />;
}

// A lone "-" isn't a number, so it empties the field too, whereas "0" must remain visible.
test('with onEmpty, an emptied field stays empty, and accepts the next number', async () => {
  await render(<Score />);
  const field = screen.getByLabelText('数');
  for (const [typed, shown] of [
    ['', ''],
    ['0', '0'],
    ['-', ''],
    ['5', '5'],
  ] as const) {
    await fireEvent.changeText(field, typed);
    await fireEvent(field, 'blur');
    expect(field.props.value).toBe(shown);
  }
});

// The parent never changes its value here. "7." still equals 7 and is kept as typed, while "7.5"
// is complete, so the field returns to the parent's "7".
test('a trailing decimal point is kept for the next digit', async () => {
  await render(<InputNumber aria-label="数" value="7" />);
  const field = screen.getByLabelText('数');
  await fireEvent.changeText(field, '7.');
  expect(field.props.value).toBe('7.');
  await fireEvent.changeText(field, '7.5');
  expect(field.props.value).toBe('7');
});

function Owner() {
  const [count, setCount] = useState(25);
  return <InputNumber aria-label="数" value={String(count)} onChange={setCount} {...MINUTES} />;
}

// Emptying reports 1 at once, but the field hides that until blur; otherwise typing 7 next would
// give 17.
test('an emptied field stays empty until blur, and then shows the minimum', async () => {
  await render(<Owner />);
  const field = screen.getByLabelText('数');
  await fireEvent.changeText(field, '');
  expect(field.props.value).toBe('');
  await fireEvent(field, 'blur');
  expect(field.props.value).toBe('1');
});

// The count stays fixed between the two presses, so 2 gives 1 and 3. At the default maximum of 10
// only minus reports, and below the minimum only plus.
test.each([
  [CustomStepper, { count: 2 }, [1, 3]],
  [CustomStepper, { count: 10 }, [9]],
  [CustomStepper, { count: 0, minCount: 1 }, [1]],
  [NumberControlGrid, { count: 2, disabled: true }, []],
])('a stepper steps within its bounds (%#)', async (Stepper, props, reported) => {
  const onValueChange = jest.fn();
  await render(<Stepper {...props} onValueChange={onValueChange} />);
  await fireEvent.press(screen.getByRole('button', { name: '减少' }));
  await fireEvent.press(screen.getByRole('button', { name: '增加' }));
  expect(onValueChange.mock.calls.flat()).toEqual(reported);
});
