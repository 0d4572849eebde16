import { baseKeymap, splitBlockAs } from 'prosemirror-commands';
import { closeHistory, history, isHistoryTransaction, redo, undo, undoDepth } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import type { Node } from 'prosemirror-model';
import { type EditorState, Plugin, TextSelection } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { changesBetween } from '#/domain/difference';
import { readPasted } from './pasted';
import { type Block, isHeading, schema } from './schema';

const PARAGRAPH = 'paragraph';
const { line, medium } = schema.nodes;

/** A new line shares nothing but its kind with the one that it came from: ids would stand there twice. */
const newLine = splitBlockAs(({ attrs }, atEnd) => {
  const type = atEnd && isHeading(attrs.block) ? PARAGRAPH : attrs.block.type;
  return { type: line, attrs: { block: { type } } };
});

/** Nobody could write below a picture that comes last. */
const lastLine = new Plugin({
  appendTransaction: (_, __, { doc, tr }) =>
    doc.lastChild?.isTextblock ? null : tr.insert(doc.content.size, line.create()),
});

/** The keyboards of phones insert several lines as if they were typed, after which the caret would stand elsewhere. */
const insertedLines = new Plugin({
  props: {
    handleDOMEvents: {
      beforeinput(view, event) {
        const { inputType, data } = event;
        if (inputType !== 'insertText' || !data?.includes('\n')) return false;
        event.preventDefault();
        return view.pasteText(data);
      },
    },
  },
});

const pastedLines = new Plugin({ props: { transformPastedHTML: readPasted } });

/** Marks changes that the school has already. */
export const TAKEN = 'taken';

/** Where the user's own new words begin that the caret stands behind; nothing where they have just put it. */
const writing = new Plugin<number | undefined>({
  state: {
    init: () => undefined,
    apply(change, begun, before) {
      if (change.getMeta(TAKEN)) return begun && change.mapping.map(begun);
      if (change.docChanged) return Math.min(begun ?? before.selection.from, change.selection.from);
      return change.selectionSet ? undefined : begun;
    },
  },
});

/** Whoever types without a rest takes back some words at once, not all of them. */
const SOME_WORDS = 1500;
/** When the words were begun that are taken back together, and what the input method composed last. */
type Phrase = { begun: number; composed?: number };
const phrases: Plugin<Phrase> = new Plugin({
  state: {
    init: (): Phrase => ({ begun: 0 }),
    apply: (change, { begun, composed }, before, now) => ({
      begun: undoDepth(before) === undoDepth(now) ? begun : change.time,
      composed: change.getMeta('composition') ?? composed,
    }),
  },
  // The change that comes too late for one phrase has to know that it begins the next.
  filterTransaction(change, state) {
    const { begun, composed } = phrases.getState(state) as Phrase;
    const isSameWord = composed !== undefined && change.getMeta('composition') === composed;
    if (change.docChanged && change.time - begun > SOME_WORDS && !isSameWord) closeHistory(change);
    return true;
  },
});

/** Others may have written where the user's own words began: whoever takes these back doesn't go on behind the others'. */
const backInPlace = new Plugin({
  filterTransaction(change) {
    if (!isHistoryTransaction(change)) return true;
    let end = 0;
    for (const map of change.mapping.maps) {
      end = map.map(end);
      map.forEach((_, __, ___, to) => {
        end = Math.max(end, to);
      });
    }
    const { anchor, head } = change.selection;
    const placeOf = (place: number) => change.doc.resolve(Math.min(place, end));
    if (end && Math.max(anchor, head) > end) change.setSelection(TextSelection.between(placeOf(anchor), placeOf(head)));
    return true;
  },
});

export const editing: Plugin[] = [
  history(),
  phrases,
  backInPlace,
  writing,
  lastLine,
  insertedLines,
  pastedLines,
  keymap({ Enter: newLine, 'Mod-z': undo, 'Shift-Mod-z': redo, 'Mod-y': redo }),
  keymap(baseKeymap),
];

export const isInHeading = ({ selection }: EditorState) => isHeading(selection.$from.parent.attrs.block ?? {});

export function toggleHeading({ state, dispatch }: EditorView) {
  const { from, to } = state.selection;
  const type = isInHeading(state) ? PARAGRAPH : 'header-one';
  dispatch(state.tr.setBlockType(from, to, line, ({ attrs }) => ({ block: { ...attrs.block, type } })));
}

/** Puts a picture below the line that is being written, and goes on below it: on a line that has no words yet. */
export function addPicture(view: EditorView, src: string) {
  const { $to } = view.state.selection;
  const below = $to.depth ? $to.after(1) : view.state.doc.content.size;
  const block: Block = { type: 'atomic', text: '', data: { type: 'IMAGE', src } };
  const next = view.state.doc.nodeAt(below);
  const isFree = next?.isTextblock && !next.content.size;
  const picture = medium.create({ block });
  view.dispatch(view.state.tr.insert(below, isFree ? picture : [picture, line.create()]));
  const { doc, tr } = view.state;
  view.dispatch(tr.setSelection(TextSelection.near(doc.resolve(below + 1))).scrollIntoView());
  view.focus();
}

/** A text as the editor counts its places: each letter, and where a line or picture begins and ends. */
function rowOf(doc: Node) {
  const row: string[] = [];
  doc.forEach((block) => {
    const kind = JSON.stringify(block.attrs.block);
    row.push(PART + kind);
    if (block.isAtom) return;
    block.forEach(({ text = '', marks }) => {
      const look = marks.length ? JSON.stringify(marks) : '';
      for (const letter of text.split('')) row.push(letter + look);
    });
    row.push(PART);
  });
  return row;
}
const PART = '\n';
const isPart = (letter: string) => letter.startsWith(PART);

/** Puts a newer version into the text, letter by letter: whoever is writing goes on where they were. */
export function takeUp({ state, dispatch }: EditorView, doc: Node) {
  const { tr } = state;
  const [row, newRow] = [rowOf(state.doc), rowOf(doc)];
  const { head } = state.selection;
  const begun = writing.getState(state) ?? head;
  // From the end on, so that the places before it still hold.
  for (const { from, to, start, end } of changesBetween(row, newRow).reverse()) {
    // Two people often begin with the same word: it is the later one that was there before.
    const words = from === to && begun < from && from <= head ? from - begun : 0;
    const isSame =
      start >= words &&
      newRow.slice(start - words, start).every((letter, place) => letter === newRow[end - words + place]);
    const back = isSame && !newRow.slice(start, end).some(isPart) ? words : 0;
    tr.replace(from - back, to - back, doc.slice(start - back, end - back));
  }
  /** What others write at the caret comes behind one's own words, but before those that have yet to be written. */
  const placeOf = (old: number) => {
    const [first, last] = [tr.doc.resolve(tr.mapping.map(old, -1)), tr.doc.resolve(tr.mapping.map(old))];
    return begun < head || !first.sameParent(last) ? first : last;
  };
  tr.setSelection(TextSelection.between(placeOf(state.selection.anchor), placeOf(state.selection.head)));
  dispatch(tr.setMeta('addToHistory', false).setMeta(TAKEN, true));
}

export { redo, undo };
