import type { Node } from 'prosemirror-model';
import { EditorState } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import {
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { ask, tell } from '../app';
import { addPicture, editing, isInHeading, redo, TAKEN, takeUp, toggleHeading, undo } from './editing';
import { pictureOf } from './schema';
import { readText } from './stored';

/** Within this time the editor has read what a key or an input method has changed. */
const HAS_READ = 40;
let touchedAt = 0;
let focused: EditorView | undefined;
/** Somebody is in the middle of a letter or a word: nothing may move now. */
export const isTyping = () => Boolean(focused?.composing) || Date.now() - touchedAt <= HAS_READ;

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

export type RichTextHandle = {
  /** Shows a newer version of the text, and gives what it is now: nothing moves while letters are being composed. */
  takeUp: (text: string) => string;
};

type RichTextProps = {
  /** As it is stored. Another one shows at once: not while `isTyping`. */
  text: string;
  label: string;
  /** Without it the text can only be read. */
  onChange?: (text: string) => void;
  /** the user begins to write, or has chosen a word */
  onPause?: () => void;
  hasTools?: boolean;
  ref?: Ref<RichTextHandle>;
};

/** A text that somebody wrote, to read or to write on. */
export function RichText({ text, label, onChange, onPause, hasTools = false, ref }: RichTextProps) {
  const place = useRef<HTMLDivElement>(null);
  const stored = useRef<ReturnType<typeof readText>>(null);
  /** what the page knows: letters that are still being composed are no text yet */
  const reported = useRef<Node>(null);
  /** the text that the editor and the page agree on, and what shows it */
  const agreed = useRef<{ text: string; doc?: Node }>({ text });
  const [editor, setEditor] = useState<{ view: EditorView; state: EditorState }>();
  const report = useEffectEvent((changed: string) => onChange?.(changed));
  const pause = useEffectEvent(() => onPause?.());
  const show = (newer: string) => {
    stored.current = readText(newer);
    return stored.current;
  };
  const open = useEffectEvent(() => {
    const { doc } = show(text);
    reported.current = doc;
    const reportNew = () => {
      const isNew = view.state.doc !== reported.current;
      reported.current = view.state.doc;
      if (isNew && stored.current) {
        agreed.current = { text: stored.current.write(view.state.doc), doc: view.state.doc };
        report(agreed.current.text);
      }
      return isNew;
    };
    const endWord = () => {
      if (!view.isDestroyed && !view.composing && !reportNew()) pause();
    };
    // Nobody will choose the word any more.
    window.addEventListener('pagehide', reportNew);
    const view: EditorView = new EditorView(place.current, {
      state: EditorState.create({ doc, plugins: onChange ? editing : [] }),
      editable: () => Boolean(onChange),
      handleDOMEvents: {
        focus(view) {
          focused = view;
          pause();
        },
        beforeinput: () => {
          touchedAt = Date.now();
        },
        compositionend: () => void setTimeout(endWord, HAS_READ),
      },
      dispatchTransaction(transaction) {
        const state = view.state.apply(transaction);
        view.updateState(state);
        setEditor({ view, state });
        if (transaction.getMeta(TAKEN)) reported.current = state.doc;
        else if (!view.composing) reportNew();
      },
      handleClickOn(_, __, { attrs }) {
        const url = !onChange && attrs.block && pictureOf(attrs.block);
        if (url) void tell('onShowImage', { url, name: '图片' });
        return Boolean(url);
      },
    });
    const close = () => {
      window.removeEventListener('pagehide', reportNew);
      view.destroy();
    };
    return { view, close };
  });
  useEffect(() => {
    const { view, close } = open();
    setEditor({ view, state: view.state });
    return close;
  }, []);
  const view = editor?.view;
  const follow = (newer: string) => {
    if (!view || (newer === agreed.current.text && view.state.doc === agreed.current.doc)) return;
    takeUp(view, show(newer).doc);
    agreed.current = { text: newer, doc: view.state.doc };
  };
  const followText = useEffectEvent(() => {
    if (text !== agreed.current.text) follow(text);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text
  useLayoutEffect(followText, [text]);
  useImperativeHandle(ref, () => ({
    takeUp(newer) {
      if (!isTyping() && view?.state.doc === reported.current) follow(newer);
      return (reported.current && stored.current?.write(reported.current)) ?? newer;
    },
  }));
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
