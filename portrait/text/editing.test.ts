/*
 * Runs the editing plugins on a real ProseMirror state with a stub in place of the view.
 * openEditor keeps the current state, and its functions change it through one dispatch, so a test
 * reads as a sequence of what the user and others do. Typing "|" at the end of a test shows where
 * the caret is. Positions count from 1, which is in front of the first letter.
 */
import { EditorState, TextSelection } from 'prosemirror-state';
import { addPicture, editing, takeUp, undo } from './editing';
import { readText } from './stored';

// addPicture scrolls and focuses only if the top of the caret lies between 0 and this height: 100
// is in view, 5000 is not.
globalThis.innerHeight = 800;
const coordsAtPos = () => ({ top: caretTop });
let caretTop = 100;
beforeEach(() => {
  caretTop = 100;
});

/** An editor with the caret at the end of a text. */
function openEditor(text: string) {
  const { doc, write } = readText(text);
  let state = EditorState.create({ doc, plugins: editing });
  const dispatch = (change: typeof state.tr) => {
    state = state.apply(change);
  };
  dispatch(state.tr.setSelection(TextSelection.atEnd(doc)));
  const view = {
    // A getter, since takeUp and addPicture read the state again after a dispatch or an upload,
    // and would otherwise work on an outdated document.
    get state() {
      return state;
    },
    dispatch,
    focus: () => {},
    coordsAtPos,
  };
  // Undo groups depend on the time of a change, so typing has a clock of its own. Its 300 ms
  // between letters are no pause for the history plugin, whose default limit is 500 ms.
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
    mark: (from: number, to: number) => dispatch(state.tr.setSelection(TextSelection.create(state.doc, from, to))),
    takeUp: (newer: string) => takeUp(view as never, readText(newer).doc),
    undo: () => undo(state, dispatch),
    addPicture: (upload = Promise.resolve('cloud/1')) => addPicture(view as never, upload),
  };
}

// In the first case, the user's 我 is matched with the last one, so 我们先 goes in before it. In the
// second, 他说 does not end with the typed letter and goes in after it. If nothing was typed, the
// caret moves behind text inserted in its line, but stays if the insertion brings a new line.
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
  // The break inside the first paragraph is a letter, while the end of a paragraph is an edge.
  // Their tokens must differ, or the diff would mistake one for the other.
  const editor = openEditor(text('一\n二', '三'));
  for (const newer of [text('一', '二', '三'), text('一', '二\n三')]) {
    editor.takeUp(newer);
    expect(editor.text()).toBe(newer);
  }
});

test.each([
  ['behind it', '讲极限（重要）。', '讲数列（重要）。'],
  ['before it', '讲（重要）极限。', '讲（重要）数列。'],
  ['in its place', '讲导数。', '讲导数数列。'],
])('typing over a marked word keeps what others have written %s', (_, newer, expected) => {
  const editor = openEditor('讲极限。');
  // Positions 2 to 4 hold 极限. The first letter typed replaces what is still selected; where others
  // have replaced the whole word, only a caret is left, behind 导数.
  editor.mark(2, 4);
  editor.takeUp(newer);
  editor.type('数列');
  expect(editor.text()).toBe(expected);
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

/** The lines of a text, and the addresses of its pictures. */
const blocksOf = (text: string) =>
  JSON.parse(text).blocks.map(({ text, data }: { text: string; data?: { src: string } }) => data?.src ?? text);

test.each([
  ['a paragraph follows', '一\n二', ['一', 'cloud/1', '新', '二']],
  ['an empty line follows', '一\n\n二', ['一', 'cloud/1', '新', '二']],
  ['nothing follows', '一', ['一', 'cloud/1', '新']],
])('text typed after inserting a picture gets a line of its own if %s', async (_, text, expected) => {
  const editor = openEditor(text);
  editor.place(2);
  await editor.addPicture();
  editor.type('新');
  expect(blocksOf(editor.text())).toEqual(expected);
});

test('pictures go where the user has inserted them, who meanwhile writes on undisturbed', async () => {
  const editor = openEditor('一\n二');
  editor.place(2);
  // Both places are recorded before the first await. Typing then moves the caret away from them,
  // so the pictures go in without taking it along.
  const uploads = ['cloud/1', 'cloud/2'].map((address) => editor.addPicture(Promise.resolve(address)));
  editor.type('继续');
  editor.takeUp('新\n一继续他说\n二');
  await Promise.all(uploads);
  editor.type('写');
  expect(blocksOf(editor.text())).toEqual(['新', '一继续写他说', 'cloud/1', 'cloud/2', '二']);
});

const photos = ['cloud/1', 'cloud/2', 'cloud/3'];
const picturesIn = (text: string) => blocksOf(text).filter((block: string) => photos.includes(block));

test('pictures stand in the order in which they were added, whichever upload ends first', async () => {
  for (const order of [
    [0, 2, 1],
    [1, 0, 2],
    [2, 1, 0],
  ]) {
    const editor = openEditor('一\n二');
    editor.place(2);
    // A promise runs its executor at once, so these stand in the order of the photos, and an index
    // ends a particular upload.
    const ends: (() => void)[] = [];
    const added = photos.map((src, index) => {
      if (index === 1) editor.type('写');
      return editor.addPicture(new Promise((resolve) => ends.push(() => resolve(src))));
    });
    for (const index of order) {
      ends[index]?.();
      await added[index];
      editor.takeUp(editor.text().replace('二', '他说二'));
    }
    expect(picturesIn(editor.text())).toEqual(photos);
  }
});

test.each([
  [
    'the pictures before have moved the caret out of view',
    5000,
    '',
    ['一', 'cloud/1', '', 'cloud/2', '', 'cloud/3', '后', '二'],
  ],
  ['the user has written on in the line above them', 100, '续', ['一续续续后', ...photos, '二']],
])('a picture is added below the ones before it, though %s', async (_, top, words, expected) => {
  const editor = openEditor('一\n二');
  editor.place(2);
  caretTop = top;
  for (const src of photos) {
    const added = editor.addPicture(Promise.resolve(src));
    // Typed while addPicture still waits. With words, the caret has left its place and no empty
    // line is added; without, it moves below each picture, and the lines it leaves stay empty.
    editor.type(words);
    await added;
  }
  editor.type('后');
  expect(blocksOf(editor.text())).toEqual(expected);
});

test('a picture is added right below the line to which the user has returned', async () => {
  const editor = openEditor('一\n二');
  for (const src of ['cloud/1', 'cloud/2']) {
    // Moving the caret resets the start of the own text. As no upload is pending either, the
    // earlier places are forgotten, and cloud/2 goes right below 一 instead of below cloud/1.
    editor.place(2);
    await editor.addPicture(Promise.resolve(src));
    editor.type('图');
  }
  expect(blocksOf(editor.text())).toEqual(['一', 'cloud/2', '图', 'cloud/1', '图', '二']);
});

test('undo takes back a few words of continuous typing, and never half a composition', () => {
  const editor = openEditor('例：');
  editor.type('一二三四五六七八');
  editor.type('jiushishi', 1);
  editor.type('完');
  // Each undo takes back one group. The first runs from 一 to 六, exactly 1500 ms later; 七 exceeds
  // the limit and begins the second. The composition also runs past the limit but is kept whole,
  // and 完 begins the third.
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
  // In the first case, removing 请预习 leaves a change that ends at position 3. The caret may not lie
  // beyond that end, so it stays before 他说.
  editor.undo();
  editor.type('|');
  expect(editor.text()).toBe(expected);
});

test('undo selects the replaced text again, without what others have written behind it', () => {
  const editor = openEditor('旧的');
  editor.mark(1, 3);
  editor.type('新');
  editor.takeUp('新他说');
  editor.undo();
  expect(editor.text()).toBe('旧的他说');
  // Typing replaces a selection: 旧的 disappears and 他说 stays, so exactly the old text was selected.
  editor.type('|');
  expect(editor.text()).toBe('|他说');
});
