import { baseKeymap, splitBlockAs } from 'prosemirror-commands';
import { closeHistory, history, isHistoryTransaction, redo, undo, undoDepth } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import type { Node } from 'prosemirror-model';
import { type EditorState, Plugin, TextSelection } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
import { changesBetween } from '#/domain/diff';
import { readPasted } from './pasted';
import { type Block, isHeading, schema } from './schema';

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

const pastedLines = new Plugin({ props: { transformPastedHTML: readPasted } });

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

export const editing: Plugin[] = [
  history(),
  undoGroups,
  caretAfterUndo,
  ownTextStart,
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

/** Inserts a picture below the current line, and moves the caret to an empty line below the picture. */
export function addPicture(view: EditorView, src: string) {
  const { $to } = view.state.selection;
  const below = $to.depth ? $to.after(1) : view.state.doc.content.size;
  const block: Block = { type: 'atomic', text: '', data: { type: 'IMAGE', src } };
  const next = view.state.doc.nodeAt(below);
  const isEmptyLine = next?.isTextblock && !next.content.size;
  const picture = medium.create({ block });
  view.dispatch(view.state.tr.insert(below, isEmptyLine ? picture : [picture, line.create()]));
  const { doc, tr } = view.state;
  view.dispatch(tr.setSelection(TextSelection.near(doc.resolve(below + 1))).scrollIntoView());
  view.focus();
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

/** Merges a newer version into the document, letter by letter, so that the caret keeps its place. */
export function takeUp({ state, dispatch }: EditorView, doc: Node) {
  const { tr } = state;
  const [tokens, newTokens] = [tokensOf(state.doc), tokensOf(doc)];
  const { head } = state.selection;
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
  /** Text that others insert at the caret comes after it if the user has typed there, and otherwise before it. */
  const placeOf = (old: number) => {
    const [first, last] = [tr.doc.resolve(tr.mapping.map(old, -1)), tr.doc.resolve(tr.mapping.map(old))];
    return ownStart < head || !first.sameParent(last) ? first : last;
  };
  tr.setSelection(TextSelection.between(placeOf(state.selection.anchor), placeOf(state.selection.head)));
  dispatch(tr.setMeta('addToHistory', false).setMeta(TAKEN, true));
}

export { redo, undo };
