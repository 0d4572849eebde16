import { EditorState, TextSelection } from 'prosemirror-state';
import { editing, takeUp } from './editing';
import { readText } from './stored';

test.each([
  [
    'who has begun with the same word as another one stays behind their own',
    '例：',
    '我',
    '例：我们先我',
    '例：我们先我|',
  ],
  ['what comes behind their own words stays there', '例：', '我', '例：我他说', '例：我|他说'],
  ['who has not begun yet lets others finish', '例：他', '', '例：他说完', '例：他说完|'],
  ['a new line that ends alike moves nobody', '例。', '', '例。\n新。', '例。|\n新。'],
])('while others write, %s', (_, text, typed, newer, expected) => {
  let state = EditorState.create({ doc: readText(text).doc, plugins: editing });
  state = state.apply(state.tr.setSelection(TextSelection.atEnd(state.doc)));
  if (typed) state = state.apply(state.tr.insertText(typed));
  const { doc, write } = readText(newer);
  const dispatch = (change: typeof state.tr) => {
    state = state.apply(change);
  };
  takeUp({ state, dispatch } as never, doc);
  expect(write(state.doc)).toBe(newer);
  expect(write(state.apply(state.tr.insertText('|')).doc)).toBe(expected);
});
