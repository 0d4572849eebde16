import type { Node } from 'prosemirror-model';
import { EditorState } from 'prosemirror-state';
import { EditorView } from 'prosemirror-view';
import {
  type ReactNode,
  type Ref,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { MAX_PICTURE_BYTES } from '#/domain/pageCalls';
import { callApp, isComposing, notifyApp } from '../app';
import { addPicture, editing, isInHeading, redo, TAKEN, takeUp, toggleHeading, undo } from './editing';
import { picturesIn, readFile, readPasted } from './pasted';
import { pictureOf } from './schema';
import { readText } from './stored';

/** The editor needs up to this long to process a key press or the end of a composition. */
const INPUT_LAG_MS = 40;
let lastInputAt = 0;
/** True while input is being composed or processed: the text must not be changed by the program then. */
export const isTyping = () => isComposing() || Date.now() - lastInputAt <= INPUT_LAG_MS;

type ToolProps = { label: string; isOn?: boolean; isOff?: boolean; onPress: () => void; children: ReactNode };
const Tool = ({ label, isOn, isOff, onPress, children }: ToolProps) => (
  <button
    type="button"
    aria-label={label}
    aria-pressed={isOn}
    disabled={isOff}
    // Keeps the focus in the text, and so the keyboard open.
    onMouseDown={(event) => event.preventDefault()}
    onClick={onPress}
  >
    {children}
  </button>
);

function Tools({ view, state }: { view: EditorView; state: EditorState }) {
  return (
    <div className="tools" role="toolbar">
      <Tool label="标题" isOn={isInHeading(state)} onPress={() => toggleHeading(view)}>
        标题
      </Tool>
      <Tool label="图片" onPress={() => void addPicture(view, callApp('picture', {}))}>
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

/** Uploads a pasted picture through the app. */
async function sendPicture(file: File) {
  const { name, type, size } = file;
  const uri = size < MAX_PICTURE_BYTES ? await readFile(file) : '';
  return callApp('picture', { pasted: { uri, name, type, size } });
}

/**
 * Adds pictures that are pasted alone as the button does; the app tells the user about others. Returns whether there is
 * nothing else to paste: marked words stay then.
 */
function pastePictures(view: EditorView, copied: DataTransfer, hasContent: boolean, mayAdd: boolean) {
  const pictures = picturesIn(copied, hasContent);
  const html = copied.getData('text/html');
  if (mayAdd && pictures.length) {
    for (const picture of pictures) void addPicture(view, sendPicture(picture));
    return true;
  }
  let isLost = pictures.length > 0;
  readPasted(html, () => {
    isLost = true;
  });
  if (isLost) void callApp('toastNoPaste', {});
  return pictures.length > 0 || (html !== '' && !hasContent);
}

export type RichTextHandle = {
  /** Shows a newer version of the text unless the user `isTyping`, and returns the text as it is now. */
  takeUp: (text: string) => string;
};

type RichTextProps = {
  /** The stored text. A change shows at once, so don't change it while `isTyping`. */
  text: string;
  label: string;
  /** Without it the text is read-only. */
  onChange?: (text: string) => void;
  /** the editor gets the focus, or a composition has ended */
  onPause?: () => void;
  hasTools?: boolean;
  ref?: Ref<RichTextHandle>;
};

/** A rich text, for reading or editing. */
export function RichText({ text, label, onChange, onPause, hasTools = false, ref }: RichTextProps) {
  const place = useRef<HTMLDivElement>(null);
  const stored = useRef<ReturnType<typeof readText>>(null);
  /** the text as last reported by `onChange` or set by `text`, and its document */
  const synced = useRef<{ text: string; doc?: Node }>({ text });
  const [editor, setEditor] = useState<{ view: EditorView; state: EditorState }>();
  const report = useEffectEvent((changed: string) => onChange?.(changed));
  const pause = useEffectEvent(() => onPause?.());
  const show = (newer: string) => {
    stored.current = readText(newer);
    return stored.current;
  };
  const open = useEffectEvent(() => {
    const { doc } = show(text);
    const top = Number.parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop);
    const padding = { top, right: 0, bottom: 5, left: 0 };
    const view: EditorView = new EditorView(place.current, {
      state: EditorState.create({ doc, plugins: onChange ? editing : [] }),
      editable: () => Boolean(onChange),
      scrollThreshold: padding,
      scrollMargin: padding,
      handleDOMEvents: {
        focus: pause,
        beforeinput: () => {
          lastInputAt = Date.now();
        },
        compositionend: () => void setTimeout(pause, INPUT_LAG_MS),
      },
      dispatchTransaction(transaction) {
        const { doc } = view.state;
        const state = view.state.apply(transaction);
        view.updateState(state);
        setEditor({ view, state });
        if (state.doc === doc || transaction.getMeta(TAKEN) || !stored.current) return;
        synced.current = { text: stored.current.write(state.doc), doc: state.doc };
        report(synced.current.text);
      },
      handlePaste: (view, { clipboardData }, { size }) =>
        clipboardData !== null && pastePictures(view, clipboardData, size > 0, hasTools),
      handleClickOn(_, __, { attrs }) {
        const url = !onChange && attrs.block && pictureOf(attrs.block);
        if (url) void notifyApp('onShowImage', { url, name: '图片' });
        return Boolean(url);
      },
    });
    return view;
  });
  // Before the browser paints: else the text would first show without toolbar and margins.
  useLayoutEffect(() => {
    const view = open();
    setEditor({ view, state: view.state });
    return () => view.destroy();
  }, []);
  const view = editor?.view;
  const follow = (newer: string) => {
    if (!view || (newer === synced.current.text && view.state.doc === synced.current.doc)) return;
    takeUp(view, show(newer).doc);
    synced.current = { text: newer, doc: view.state.doc };
  };
  const followText = useEffectEvent(() => {
    if (text !== synced.current.text) follow(text);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another text
  useLayoutEffect(followText, [text]);
  useImperativeHandle(ref, () => ({
    takeUp(newer) {
      if (!isTyping()) follow(newer);
      return (view && stored.current?.write(view.state.doc)) ?? newer;
    },
  }));
  const role = onChange ? 'textbox' : 'document';
  useLayoutEffect(() => {
    view?.setProps({ attributes: { role, 'aria-label': label, 'aria-multiline': 'true' } });
  }, [view, role, label]);
  return (
    <>
      {hasTools && editor && <Tools {...editor} />}
      <div ref={place} className="text" />
    </>
  );
}
