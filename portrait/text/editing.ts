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

export const editing = [
  history(),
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
  const slice = doc.slice((start ?? 0) + first, (start ?? 0) + last.b + twice);
  tr.replace((from ?? 0) + first, (from ?? 0) + last.a + twice, slice);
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
  // What others write where the caret stands comes behind it: one's own words stay together.
  const [anchor, head] = [state.selection.anchor, state.selection.head].map((place) => tr.mapping.map(place, -1));
  tr.setSelection(TextSelection.between(tr.doc.resolve(anchor ?? 0), tr.doc.resolve(head ?? 0)));
  dispatch(tr.setMeta('addToHistory', false).setMeta(TAKEN, true));
}
/** Marks changes that the school has already. */
export const TAKEN = 'taken';

export { redo, undo };
