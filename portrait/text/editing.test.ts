import { EditorState, TextSelection } from 'prosemirror-state';
import { addPicture, editing, takeUp, undo } from './editing';
import { readText } from './stored';

/** An editor with the caret at the end of a text. */
function openEditor(text: string) {
  const { doc, write } = readText(text);
  let state = EditorState.create({ doc, plugins: editing });
  const dispatch = (change: typeof state.tr) => {
    state = state.apply(change);
  };
  dispatch(state.tr.setSelection(TextSelection.atEnd(doc)));
  let now = Date.now();
  return {
    text: () => write(state.doc),
    /** Types letter by letter; `composition` is the id of a composition. */
    type(words: string, composition?: number) {
      for (const letter of words) {
        now += 300;
        dispatch(state.tr.insertText(letter).setTime(now).setMeta('composition', composition));
      }
    },
    place: (at: number) => dispatch(state.tr.setSelection(TextSelection.create(state.doc, at))),
    chooseAll: () => dispatch(state.tr.setSelection(TextSelection.create(state.doc, 1, state.doc.content.size - 1))),
    takeUp: (newer: string) => takeUp({ state, dispatch } as never, readText(newer).doc),
    undo: () => undo(state, dispatch),
    addPicture() {
      const view = {
        get state() {
          return state;
        },
        dispatch,
        focus: () => {},
      };
      addPicture(view as never, 'cloud/1');
    },
  };
}

test.each([
  [
    'the caret stays behind the own text, though both have begun with the same word',
    '例：',
    '我',
    '例：我们先我',
    '例：我们先我|',
  ],
  ['text inserted at the caret comes behind it', '例：', '我', '例：我他说', '例：我|他说'],
  ['a user who has not typed yet stays behind the text of others', '例：他', '', '例：他说完', '例：他说完|'],
  ['a new line with the same ending does not move the caret', '例。', '', '例。\n新。', '例。|\n新。'],
])('after merging the text of others, %s', (_, text, typed, newer, expected) => {
  const editor = openEditor(text);
  editor.type(typed);
  editor.takeUp(newer);
  expect(editor.text()).toBe(newer);
  editor.type('|');
  expect(editor.text()).toBe(expected);
});

test('a line break inside a paragraph can become the end of a paragraph, and the other way round', () => {
  const text = (...lines: string[]) =>
    JSON.stringify({ entityMap: {}, blocks: lines.map((line) => ({ type: 'paragraph', text: line })) });
  const editor = openEditor(text('一\n二', '三'));
  for (const newer of [text('一', '二', '三'), text('一', '二\n三')]) {
    editor.takeUp(newer);
    expect(editor.text()).toBe(newer);
  }
});

test('a caret inside a bold word stays there when others write elsewhere', () => {
  const text = (words: string, length: number, more = '') =>
    JSON.stringify({
      entityMap: {},
      blocks: [
        { type: 'paragraph', text: words, inlineStyleRanges: [{ offset: 2, length, style: 'BOLD' }] },
        { type: 'paragraph', text: `例：${more}` },
      ],
    });
  const editor = openEditor(text('叫做极限', 2));
  editor.place(4);
  editor.type('甲');
  expect(editor.text()).toBe(text('叫做极甲限', 3));
  editor.takeUp(text('叫做极甲限', 3, '乙'));
  editor.type('后');
  expect(editor.text()).toBe(text('叫做极甲后限', 4, '乙'));
});

test.each([
  ['a paragraph follows', '一\n二', ['一', 'picture', '新', '二']],
  ['an empty line follows', '一\n\n二', ['一', 'picture', '新', '二']],
  ['nothing follows', '一', ['一', 'picture', '新']],
])('text typed after inserting a picture gets a line of its own if %s', (_, text, expected) => {
  const editor = openEditor(text);
  editor.place(2);
  editor.addPicture();
  editor.type('新');
  const blocks: { type: string; text: string }[] = JSON.parse(editor.text()).blocks;
  expect(blocks.map((block) => (block.type === 'atomic' ? 'picture' : block.text))).toEqual(expected);
});

test('undo takes back a few words of continuous typing, and never half a composition', () => {
  const editor = openEditor('例：');
  editor.type('一二三四五六七八');
  editor.type('jiushishi', 1);
  editor.type('完');
  const texts = [1, 2, 3].map(() => {
    editor.undo();
    return editor.text();
  });
  expect(texts).toEqual(['例：一二三四五六七八jiushishi', '例：一二三四五六', '例：']);
});

test.each([
  ['after it', '例：请预习他说', '例：|他说'],
  ['before it', '例：他说请预习', '例：他说|'],
  ['on both sides of it', '例：他请预习说', '例：他|说'],
])('after undo the caret is where the own text was, though others have written %s', (_, newer, expected) => {
  const editor = openEditor('例：');
  editor.type('请预习');
  editor.takeUp(newer);
  editor.undo();
  editor.type('|');
  expect(editor.text()).toBe(expected);
});

test('undo selects the replaced text again, without what others have written behind it', () => {
  const editor = openEditor('旧的');
  editor.chooseAll();
  editor.type('新');
  editor.takeUp('新他说');
  editor.undo();
  expect(editor.text()).toBe('旧的他说');
  editor.type('|');
  expect(editor.text()).toBe('|他说');
});
