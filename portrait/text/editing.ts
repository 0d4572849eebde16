import { baseKeymap, splitBlockAs } from 'prosemirror-commands';
import { history, redo, undo } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import { type EditorState, Plugin, TextSelection } from 'prosemirror-state';
import type { EditorView } from 'prosemirror-view';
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

export { redo, undo };
