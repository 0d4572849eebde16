/*
 * Enters text into the bar and compares what `onChange` receives with what the field still holds.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { SearchBar } from './SearchBar';

test.each([
  ['陈\u200b小\u00ad明\ufeff ', '陈小明'],
  ['\u202aLi\u00a0Ming\u202c', 'Li Ming'],
  ['陈\u200d小明', '陈小明'],
  ['👩‍🏫 值班 ❤️‍🔥', '👩‍🏫 值班 ❤️‍🔥'],
])('a pasted %j is searched as %j, and stays in the field as it is', async (pasted, searched) => {
  const onChange = jest.fn();
  await render(<SearchBar onChange={onChange} />);
  const field = screen.getByLabelText('搜索');
  await fireEvent.changeText(field, pasted);
  expect(onChange).toHaveBeenLastCalledWith(searched);
  expect(field.props.value).toBe(pasted);
});
