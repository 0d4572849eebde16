import { baseKeymap, splitBlockAs } from 'prosemirror-commands';
import { history, redo, undo } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import type { Node } from 'prosemirror-model';
import { type EditorState, Plugin, TextSelection, type Transaction } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { placesIn } from '#/domain/merging';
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

/** Marks changes that the school has already. */
export const TAKEN = 'taken';

/** Whether the caret stands behind the user's own new words, and not just where they have put it. */
const writing = new Plugin<boolean>({
  state: {
    init: () => false,
    apply: (change, before) => (change.getMeta(TAKEN) ? before : change.docChanged || (before && !change.selectionSet)),
  },
});

export const editing = [
  history(),
  writing,
  lastLine,
  insertedLines,
  keymap({ Enter: newLine, 'Mod-z': undo, 'Shift-Mod-z': redo, 'Mod-y': redo }),
  keymap(baseKeymap),
];

export const isInHeading = ({ selection }: EditorState) => isHeading(selection.$from.parent.attrs.block ?? {});

export function toggleHeading({ state, dispatch }: EditorView) {
  const { from, to } = state.selection;
  const type = isInHeading(state) ? PARAGRAPH : 'header-one';
  dispatch(state.tr.setBlockType(from, to, line, ({ attrs }) => ({ block: { ...attrs.block, type } })));
}

/** Puts a picture below the line that is being written, and goes on below it. */
export function addPicture(view: EditorView, src: string) {
  const { $to } = view.state.selection;
  const below = $to.depth ? $to.after(1) : view.state.doc.content.size;
  const block: Block = { type: 'atomic', text: '', data: { type: 'IMAGE', src } };
  view.dispatch(view.state.tr.insert(below, medium.create({ block })));
  const { doc, tr } = view.state;
  view.dispatch(tr.setSelection(TextSelection.near(doc.resolve(below + 1))).scrollIntoView());
  view.focus();
}

/** Puts what has changed between two places of a text in place of what stands there. */
function replace(tr: Transaction, [from, to]: number[], doc: Node, [start, end]: number[]) {
  const [old, now] = [tr.doc.content.cut(from ?? 0, to), doc.content.cut(start ?? 0, end)];
  const first = old.findDiffStart(now);
  const last = old.findDiffEnd(now);
  if (first === null || !last) return;
  // Of equal letters in a row both ends may count the same ones.
  const twice = Math.max(0, first - Math.min(last.a, last.b));
  // Two people often begin with the same word: within a line it is the later one that was there before.
  const begin = doc.resolve((start ?? 0) + first - twice);
  const isInLine = begin.parent.isTextblock && begin.sameParent(doc.resolve((start ?? 0) + last.b));
  const [back, on] = isInLine ? [twice, 0] : [0, twice];
  const slice = doc.slice((start ?? 0) + first - back, (start ?? 0) + last.b + on);
  tr.replace((from ?? 0) + first - back, (from ?? 0) + last.a + on, slice);
}

/** The places at which the blocks of a text begin, and its end. */
const placesOf = (doc: Node) => {
  let place = 0;
  return [0, ...doc.children.map(({ nodeSize }) => (place += nodeSize))];
};

/** Puts a newer version into the text. Whoever is writing goes on where they were, and takes back only their own words. */
export function takeUp({ state, dispatch }: EditorView, doc: Node) {
  const { tr } = state;
  const [places, newPlaces] = [placesOf(state.doc), placesOf(doc)];
  const still = placesIn([...state.doc.children], [...doc.children], (one, other) => one.eq(other));
  let [end, newEnd] = [state.doc.childCount, doc.childCount];
  // From the end on, so that the places before it still hold.
  for (let at = end - 1; at >= -1; at--) {
    const to = at < 0 ? -1 : still[at];
    if (to === undefined) continue;
    replace(tr, [places[at + 1] ?? 0, places[end] ?? 0], doc, [newPlaces[to + 1] ?? 0, newPlaces[newEnd] ?? 0]);
    [end, newEnd] = [at, to];
  }
  /** What others write at the caret comes behind one's own words, but before those that have yet to be written. */
  const placeOf = (old: number) => {
    const [first, last] = [tr.doc.resolve(tr.mapping.map(old, -1)), tr.doc.resolve(tr.mapping.map(old))];
    return writing.getState(state) || !first.sameParent(last) ? first : last;
  };
  tr.setSelection(TextSelection.between(placeOf(state.selection.anchor), placeOf(state.selection.head)));
  dispatch(tr.setMeta('addToHistory', false).setMeta(TAKEN, true));
}

export { redo, undo };
