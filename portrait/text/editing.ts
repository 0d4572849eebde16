import { baseKeymap, splitBlockAs } from 'prosemirror-commands';
import { closeHistory, history, isHistoryTransaction, redo, undo, undoDepth } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import type { Node } from 'prosemirror-model';
import { type EditorState, Plugin, TextSelection, type Transaction } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { changesBetween } from '#/domain/diff';
import { readPasted } from './pasted';
import { type Block, isHeading, pictureOf, schema } from './schema';

const PARAGRAPH = 'paragraph';
const { line, medium } = schema.nodes;

/** Enter copies only the type of the line: a copied id would occur twice. */
const newLine = splitBlockAs(({ attrs }, atEnd) => {
  const type = atEnd && isHeading(attrs.block) ? PARAGRAPH : attrs.block.type;
  return { type: line, attrs: { block: { type } } };
});

/** Adds an empty line after a picture at the end: else nothing could be written below it. */
const lastLine = new Plugin({
  appendTransaction: (_, __, { doc, tr }) =>
    doc.lastChild?.isTextblock ? null : tr.insert(doc.content.size, line.create()),
});

/**
 * Phone keyboards insert several lines as one `insertText`, after which the caret would be misplaced: pastes them
 * instead.
 */
const insertedLines = new Plugin({
  props: {
    handleDOMEvents: {
      beforeinput(view, event) {
        const { inputType, data } = event;
        // Android sends this for Shift+Enter, past the key bindings.
        if (inputType === 'insertLineBreak') {
          event.preventDefault();
          return newLine(view.state, view.dispatch);
        }
        if (inputType !== 'insertText' || !data?.includes('\n')) return false;
        event.preventDefault();
        return view.pasteText(data);
      },
    },
  },
});

const pastedLines = new Plugin({ props: { transformPastedHTML: (html) => readPasted(html) } });

/** Marks transactions with text that the server already has. */
export const TAKEN = 'taken';

/** Where the user's latest own text before the caret begins; `undefined` if they have only moved the caret. */
const ownTextStart = new Plugin<number | undefined>({
  state: {
    init: () => undefined,
    apply(change, start, before) {
      if (change.getMeta(TAKEN)) return start && change.mapping.map(start);
      if (change.docChanged) return Math.min(start ?? before.selection.from, change.selection.from);
      return change.selectionSet ? undefined : start;
    },
  },
});

/** Undo takes back what was typed within this time, also when the user types without a pause. */
const UNDO_GROUP_MS = 1500;
/** When the current undo group began, and the id of the last composition. */
type UndoGroup = { startedAt: number; composition?: number };
const undoGroups: Plugin<UndoGroup> = new Plugin({
  state: {
    init: (): UndoGroup => ({ startedAt: 0 }),
    apply: (change, { startedAt, composition }, before, now) => ({
      startedAt: undoDepth(before) === undoDepth(now) ? startedAt : change.time,
      composition: change.getMeta('composition') ?? composition,
    }),
  },
  // Closes the group before a change that comes too late for it.
  filterTransaction(change, state) {
    const { startedAt, composition } = undoGroups.getState(state) as UndoGroup;
    const isSameWord = composition !== undefined && change.getMeta('composition') === composition;
    if (change.docChanged && change.time - startedAt > UNDO_GROUP_MS && !isSameWord) closeHistory(change);
    return true;
  },
});

/** After undo, keeps the caret where the user's own text was, not behind text that others have inserted there. */
const caretAfterUndo = new Plugin({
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

/** `src` is set once the upload has ended, and empty if it has failed. */
type PicturePlace = { at: number; src?: string };
/** Where the user has added pictures, in that order. */
const picturePlaces = new Plugin<PicturePlace[]>({
  state: {
    init: () => [],
    apply(change, places) {
      for (const place of places) place.at = change.mapping.map(place.at, -1);
      return places;
    },
  },
});

export const editing: Plugin[] = [
  history(),
  undoGroups,
  caretAfterUndo,
  ownTextStart,
  picturePlaces,
  lastLine,
  insertedLines,
  pastedLines,
  keymap({ Enter: newLine, 'Shift-Enter': newLine, 'Mod-z': undo, 'Shift-Mod-z': redo, 'Mod-y': redo }),
  keymap(baseKeymap),
];

export const isInHeading = ({ selection }: EditorState) => isHeading(selection.$from.parent.attrs.block ?? {});

export function toggleHeading({ state, dispatch }: EditorView) {
  const { from, to } = state.selection;
  const type = isInHeading(state) ? PARAGRAPH : 'header-one';
  dispatch(state.tr.setBlockType(from, to, line, ({ attrs }) => ({ block: { ...attrs.block, type } })));
}

/** The position below the line that contains this one. */
const below = (doc: Node, at: number) => {
  const $at = doc.resolve(at);
  return $at.depth ? $at.after(1) : at;
};

/**
 * Inserts a picture, once it is uploaded, below the line that had the caret before, and below the pictures that were
 * added there earlier. For a user who has waited there, the caret moves to an empty line below the picture.
 */
export async function addPicture(view: EditorView, upload: Promise<string | undefined>) {
  const places = picturePlaces.getState(view.state) as PicturePlace[];
  // Once the user has moved the caret, a picture comes right below its line, unless others are still on their way.
  const isMoved = ownTextStart.getState(view.state) === undefined;
  if (isMoved && places.every(({ src }) => src !== undefined)) places.length = 0;
  const place: PicturePlace = { at: view.state.selection.to };
  places.push(place);
  const src = (await upload) ?? '';
  place.src = src;
  if (!src || view.isDestroyed) return;
  const { doc, selection, tr } = view.state;
  let at = below(doc, place.at);
  const earlier = places.slice(0, places.indexOf(place)).filter((other) => other.src && below(doc, other.at) === at);
  doc.forEach(({ attrs, nodeSize }, start) => {
    if (earlier.some((other) => other.src === pictureOf(attrs.block))) at = start + nodeSize;
  });
  const block: Block = { type: 'atomic', text: '', data: { type: 'IMAGE', src } };
  tr.insert(at, medium.create({ block }));
  if (selection.to === place.at) {
    const next = doc.nodeAt(at);
    if (!next?.isTextblock || next.content.size) tr.insert(at + 1, line.create());
    tr.setSelection(TextSelection.near(tr.doc.resolve(at + 1)));
    const { top } = view.coordsAtPos(place.at);
    if (top > 0 && top < innerHeight) {
      tr.scrollIntoView();
      view.focus();
    }
  }
  view.dispatch(tr);
}

/** One token for each position of the document: each letter, and each start and end of a line or picture. */
function tokensOf(doc: Node) {
  const tokens: string[] = [];
  doc.forEach((block) => {
    const record = JSON.stringify(block.attrs.block);
    tokens.push(EDGE + record);
    if (block.isAtom) return;
    block.forEach(({ text = '', marks }) => {
      const format = marks.length ? JSON.stringify(marks) : '';
      for (const letter of text.split('')) tokens.push(letter + format);
    });
    tokens.push(EDGE);
  });
  return tokens;
}
/** Doubled, since a line may itself contain line breaks. */
const EDGE = '\n\n';
const isEdge = (token: string) => token.startsWith(EDGE);

/** Merges a newer version into the document, letter by letter, so that the selection keeps its place. */
export function takeUp(view: EditorView, doc: Node) {
  const { state } = view;
  const { tr, selection } = state;
  const { head } = selection;
  const [tokens, newTokens] = [tokensOf(state.doc), tokensOf(doc)];
  const ownStart = ownTextStart.getState(state) ?? head;
  // From the end, so that earlier positions stay valid.
  for (const { from, to, start, end } of changesBetween(tokens, newTokens).reverse()) {
    // Others may have typed the same word there: the diff takes the first one for the user's, but theirs is the last one.
    const ownLength = from === to && ownStart < from && from <= head ? from - ownStart : 0;
    const isSame =
      start >= ownLength &&
      newTokens.slice(start - ownLength, start).every((token, index) => token === newTokens[end - ownLength + index]);
    const shift = isSame && !newTokens.slice(start, end).some(isEdge) ? ownLength : 0;
    tr.replace(from - shift, to - shift, doc.slice(start - shift, end - shift));
  }
  const take = (change: Transaction) => view.dispatch(change.setMeta('addToHistory', false).setMeta(TAKEN, true));
  // One by one, since the view redraws everything between two changes, and the page would jump.
  for (const step of tr.steps) take(view.state.tr.step(step));
  /**
   * Text that others insert beside marked words is not marked. At the caret, it comes after the caret if the user has
   * typed there, and otherwise before it.
   */
  const placeOf = (old: number) => {
    const { doc } = view.state;
    const [first, last] = [doc.resolve(tr.mapping.map(old, -1)), doc.resolve(tr.mapping.map(old))];
    const isBefore = selection.empty ? ownStart < head || !first.sameParent(last) : old === selection.to;
    return isBefore ? first : last;
  };
  const caret = placeOf(head);
  const isReplaced = tr.mapping.mapResult(selection.from).deleted && tr.mapping.mapResult(selection.to, -1).deleted;
  take(view.state.tr.setSelection(TextSelection.between(isReplaced ? caret : placeOf(selection.anchor), caret)));
}

export { redo, undo };
