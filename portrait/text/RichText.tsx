import { EditorState } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ask, tell } from '../app';
import { addPicture, editing, isInHeading, redo, toggleHeading, undo } from './editing';
import { pictureOf } from './schema';
import { readText } from './stored';

type ToolProps = { label: string; isOn?: boolean; isOff?: boolean; onPress: () => void; children: ReactNode };
const Tool = ({ label, isOn, isOff, onPress, children }: ToolProps) => (
  <button
    type="button"
    aria-label={label}
    aria-pressed={isOn}
    disabled={isOff}
    // The keyboard stays open.
    onMouseDown={(event) => event.preventDefault()}
    onClick={onPress}
  >
    {children}
  </button>
);

function Tools({ view, state }: { view: EditorView; state: EditorState }) {
  const insertPicture = async () => {
    const address = await ask('picture', {});
    if (address && !view.isDestroyed) addPicture(view, address);
  };
  return (
    <div className="tools" role="toolbar">
      <Tool label="标题" isOn={isInHeading(state)} onPress={() => toggleHeading(view)}>
        标题
      </Tool>
      <Tool label="图片" onPress={() => void insertPicture()}>
        图片
      </Tool>
      <Tool label="撤销" isOff={!undo(state)} onPress={() => undo(state, view.dispatch)}>
        撤销
      </Tool>
      <Tool label="重做" isOff={!redo(state)} onPress={() => redo(state, view.dispatch)}>
        重做
      </Tool>
    </div>
  );
}

type RichTextProps = {
  /** as it was stored; later changes come from the user alone */
  text: string;
  label: string;
  /** Without it the text can only be read. */
  onChange?: (text: string) => void;
  onFocus?: () => void;
  hasTools?: boolean;
};

/** A text that somebody wrote, to read or to write on. */
export function RichText({ text, label, onChange, onFocus, hasTools = false }: RichTextProps) {
  const place = useRef<HTMLDivElement>(null);
  const [editor, setEditor] = useState<{ view: EditorView; state: EditorState }>();
  const report = useEffectEvent((changed: string) => onChange?.(changed));
  const begin = useEffectEvent(() => onFocus?.());
  const open = useEffectEvent(() => {
    const { doc, write } = readText(text);
    const view: EditorView = new EditorView(place.current, {
      state: EditorState.create({ doc, plugins: onChange ? editing : [] }),
      editable: () => Boolean(onChange),
      handleDOMEvents: { focus: () => begin() },
      dispatchTransaction(transaction) {
        const before = view.state.doc;
        const state = view.state.apply(transaction);
        view.updateState(state);
        setEditor({ view, state });
        if (state.doc !== before) report(write(state.doc));
      },
      handleClickOn(_, __, { attrs }) {
        const url = !onChange && attrs.block && pictureOf(attrs.block);
        if (url) void tell('onShowImage', { url, name: '图片' });
        return Boolean(url);
      },
    });
    return view;
  });
  useEffect(() => {
    const view = open();
    setEditor({ view, state: view.state });
    return () => view.destroy();
  }, []);
  const view = editor?.view;
  const role = onChange ? 'textbox' : 'document';
  useEffect(() => {
    view?.setProps({ attributes: { role, 'aria-label': label, 'aria-multiline': 'true' } });
  }, [view, role, label]);
  return (
    <>
      {hasTools && editor && <Tools {...editor} />}
      <div ref={place} className="text" />
    </>
  );
}
