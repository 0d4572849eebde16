/*
 * Checks that a stored text survives the way into the editor and back. `edited` parses it with
 * `readText`, applies edits to a state that has the `editing` plugins, and serializes the final
 * document with `write`. An edit is a function from the current state to a transaction, so typing,
 * deleting and pressing Enter can be chained.
 */
import { EditorState, TextSelection, type Transaction } from 'prosemirror-state';
import { editing } from './editing';
import { readText } from './stored';

/** The stored text after some edits. Positions count letters and both ends of each line. */
function edited(stored: string, ...changes: ((state: EditorState) => Transaction)[]) {
  const { doc, write } = readText(stored);
  // Positions refer to the document left by the changes before: once 〇 is inserted at 4,
  // `remove(6, 8)` deletes 五六.
  const state = changes.reduce(
    (before, change) => before.apply(change(before)),
    EditorState.create({ doc, plugins: editing }),
  );
  return write(state.doc);
}
/**
 * The new text takes the marks of the letter before it: at 4, 〇 follows 三 and becomes bold, but
 * stays outside the link.
 */
const type = (text: string, at: number) => (state: EditorState) => state.tr.insertText(text, at);
const remove = (from: number, to: number) => (state: EditorState) => state.tr.delete(from, to);

/** Presses Enter, through the editor's key bindings. */
const enter =
  (at: number, shiftKey = false) =>
  (state: EditorState) => {
    let done = state.tr.setSelection(TextSelection.create(state.doc, at));
    const key = { key: 'Enter', keyCode: 13, shiftKey } as KeyboardEvent;
    // The key binding's transaction starts from a state in which only the selection has moved. The
    // document is the same, so `edited` can still apply it to the earlier state.
    const view = { state: state.apply(done), dispatch: (made: Transaction) => (done = made) };
    editing.some((plugin) => plugin.props.handleKeyDown?.call(plugin, view as never, key));
    return done;
  };

const strong = { offset: 2, length: 2, look: 'bold' };
const link = { offset: 3, length: 3, target: 7 };
const line = { id: 'a', type: 'paragraph', text: '一二三四五六', looks: [strong], links: [link], depth: 0 };
/**
 * The quote's range starts at 9, beyond its two letters, so it becomes no mark and must survive in
 * its list. The last entry counts as a line despite its null text, so `readText` appends no empty
 * one.
 */
const odd = [
  { type: 'quote', id: 'b', text: '旁边', looks: [{ offset: 9, length: 1 }], data: { align: 'right' } },
  { type: 'atomic', id: 'c', text: ' ', data: { type: 'MINDMAP', id: 9 } },
  null,
  { id: 'd', text: null },
];
const rich = (...blocks: unknown[]) => JSON.stringify({ version: 3, blocks, entityMap: { 7: { url: 'x' } } });

test.each([
  ['without changes', [], [line]],
  [
    'after text is inserted before a range',
    [type('〇', 1)],
    [{ ...line, text: '〇一二三四五六', looks: [{ ...strong, offset: 3 }], links: [{ ...link, offset: 4 }] }],
  ],
  [
    'after text is inserted and deleted inside a range',
    [type('〇', 4), remove(6, 8)],
    [{ ...line, text: '一二三〇四', looks: [{ ...strong, length: 3 }], links: [{ ...link, offset: 4, length: 1 }] }],
  ],
  [
    'after a line is split, where the new one gets no id',
    [enter(4)],
    [
      { ...line, text: '一二三', looks: [{ ...strong, length: 1 }], links: [] },
      {
        type: 'paragraph',
        text: '四五六',
        looks: [{ ...strong, offset: 0, length: 1 }],
        links: [{ ...link, offset: 0 }],
      },
    ],
  ],
])('%s, formats stay on their text and other blocks are unchanged', (_, changes, expected) => {
  const text = JSON.parse(edited(rich(line, ...odd), ...changes));
  expect(text).toEqual(JSON.parse(rich(...expected, ...odd)));
});

test.each([
  ['第一行\n第二行', '新第一行\n第二行'],
  ['', '新'],
  ['0,1]', '新0,1]'],
])('the plain text %j stays plain', (stored, changed) => {
  expect(edited(stored, type('新', 1))).toBe(changed);
});

test('Shift+Enter begins a new line, too', () => expect(edited('一二', enter(2, true))).toBe('一\n二'));

test('a plain text that looks like JSON is stored as rich text, or it would show as empty', () => {
  // With the bracket, `[0,1]` parses as JSON, so `write` wraps it in a block.
  expect(JSON.parse(edited('0,1]', type('[', 1))).blocks).toEqual([{ type: 'paragraph', text: '[0,1]' }]);
});
