import { useRef, useState } from 'react';
import type { ApiResponse } from '#/net/response';
import { useUnsaved } from './useUnsaved';

type Options = {
  /** the stored text, which the field shows until the user edits it */
  savedText: string;
  save: (text: string) => Promise<ApiResponse>;
  /** Returns whether the text is valid, and shows the user what is wrong with it. Invalid text isn't sent. */
  validate?: (text: string) => boolean;
  /** Replaces invalid text with the stored one. */
  revertsInvalid?: boolean;
};

/**
 * Saves a text when the user leaves its field or the screen: `<CustomInput {...useSaveOnBlur({ … })} />`. Changes by
 * others show only while the field isn't focused. Unchanged text isn't sent, and text that could not be saved stays in
 * the field, to be saved again.
 */
export function useSaveOnBlur({ savedText, save, validate = () => true, revertsInvalid = false }: Options) {
  const [draft, setDraft] = useState<string>();
  /**
   * The text before the user edited it; undefined once a text has been sent, since then any text may differ from the
   * stored one.
   */
  const [original, setOriginal] = useState<string>();
  const lastSave = useRef<{ text?: string; done: Promise<boolean> }>({ done: Promise.resolve(true) });
  const isUnsaved = draft !== undefined && draft !== original;

  const edit = (text: string) => {
    if (draft === undefined) setOriginal(savedText);
    setDraft(text);
  };
  const send = (text: string) => {
    const { text: lastText, done: previous } = lastSave.current;
    // Leaving the field and then the screen would save the same text twice.
    if (lastText === text) return previous;
    setOriginal(undefined);
    const done = previous.then(async () => (await save(text))?.success === true);
    const thisSave = { text, done };
    lastSave.current = thisSave;
    void done.then(() => {
      if (lastSave.current === thisSave) lastSave.current = { done };
    });
    return done;
  };
  /** Saves unsaved text, and returns whether the user has nothing to lose any more. */
  const saveDraft = async () => {
    if (isUnsaved) {
      const isValid = validate(draft);
      if (isValid ? !(await send(draft)) : !revertsInvalid) return false;
    }
    setDraft((current) => (current === draft ? undefined : current));
    return true;
  };
  const prompt = useUnsaved(isUnsaved, undefined, saveDraft);
  return {
    value: draft ?? savedText,
    onChangeText: edit,
    onFocus: () => draft === undefined && edit(savedText),
    // The dialog that asks whether to discard the text takes the focus, too.
    onBlur: () => {
      if (!prompt.current?.mayDiscard) void saveDraft();
    },
  };
}
