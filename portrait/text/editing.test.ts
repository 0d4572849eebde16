import { EditorState, TextSelection } from 'prosemirror-state';
import { addPicture, editing, takeUp, undo } from './editing';
import { readText } from './stored';

/** Somebody with the caret at the end of a text. */
function sit(text: string) {
  const { doc, write } = readText(text);
  let state = EditorState.create({ doc, plugins: editing });
  const dispatch = (change: typeof state.tr) => {
    state = state.apply(change);
  };
  dispatch(state.tr.setSelection(TextSelection.atEnd(doc)));
  let now = Date.now();
  return {
    text: () => write(state.doc),
    /** Letter by letter; `composition` numbers what an input method composes. */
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
  const editor = sit(text);
  editor.type(typed);
  editor.takeUp(newer);
  expect(editor.text()).toBe(newer);
  editor.type('|');
  expect(editor.text()).toBe(expected);
});

test('whoever writes inside a bold word stays there while others write elsewhere', () => {
  const text = (words: string, length: number, more = '') =>
    JSON.stringify({
      entityMap: {},
      blocks: [
        { type: 'paragraph', text: words, inlineStyleRanges: [{ offset: 2, length, style: 'BOLD' }] },
        { type: 'paragraph', text: `例：${more}` },
      ],
    });
  const editor = sit(text('叫做极限', 2));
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
])('words typed after a picture was put in have a line of their own where %s', (_, text, expected) => {
  const editor = sit(text);
  editor.place(2);
  editor.addPicture();
  editor.type('新');
  const blocks: { type: string; text: string }[] = JSON.parse(editor.text()).blocks;
  expect(blocks.map((block) => (block.type === 'atomic' ? 'picture' : block.text))).toEqual(expected);
});

test('whoever types without a rest takes back some words at once, and no half of what was composed', () => {
  const editor = sit('例：');
  editor.type('一二三四五六七八');
  editor.type('jiushishi', 1);
  editor.type('完');
  const seen = [1, 2, 3].map(() => {
    editor.undo();
    return editor.text();
  });
  expect(seen).toEqual(['例：一二三四五六七八jiushishi', '例：一二三四五六', '例：']);
});

test.each([
  ['behind them', '例：请预习他说', '例：|他说'],
  ['before them', '例：他说请预习', '例：他说|'],
  ['on both sides', '例：他请预习说', '例：他|说'],
])('whoever takes back their words goes on where these stood, though others have written %s', (_, newer, expected) => {
  const editor = sit('例：');
  editor.type('请预习');
  editor.takeUp(newer);
  editor.undo();
  editor.type('|');
  expect(editor.text()).toBe(expected);
});

test('words that had given way are chosen again, and none of those that others have written behind them', () => {
  const editor = sit('旧的');
  editor.chooseAll();
  editor.type('新');
  editor.takeUp('新他说');
  editor.undo();
  expect(editor.text()).toBe('旧的他说');
  editor.type('|');
  expect(editor.text()).toBe('|他说');
});
