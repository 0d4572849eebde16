import { useRef, useState } from 'react';
import type { Answer } from '#/net/answer';
import { useUnsaved } from './useUnsaved';

type SavedText = {
  /** what the field shows while the user writes nothing */
  held: string;
  save: (text: string) => Promise<Answer>;
  /** Tells the user what is wrong; nothing is sent then. */
  fits?: (text: string) => boolean;
  /** A text that doesn't fit gives way to what holds. */
  takesBack?: boolean;
};

/**
 * For a text that goes to the school when the user leaves its field or the screen:
 * `<CustomInput {...useSavedText({ … })} />`. It stands still while somebody is in the field, and follows colleagues else.
 * What wasn't changed isn't sent, and what could not be stored stays in its field, to be saved once more.
 */
export function useSaveOnBlur({ held, save, fits = () => true, takesBack = false }: SavedText) {
  const [own, setOwn] = useState<string>();
  /** The text that the user began to change. Once a text has been sent, any text counts as changed until one is accepted. */
  const [opened, setOpened] = useState<string>();
  const sending = useRef<{ text?: string; done: Promise<boolean> }>({ done: Promise.resolve(true) });
  const isUnsaved = own !== undefined && own !== opened;

  const edit = (text: string) => {
    if (own === undefined) setOpened(held);
    setOwn(text);
  };
  const send = (text: string) => {
    const { text: last, done: before } = sending.current;
    // Leaving the field and then the screen saves the same text twice.
    if (last === text) return before;
    setOpened(undefined);
    const done = before.then(async () => (await save(text))?.success === true);
    const mine = { text, done };
    sending.current = mine;
    void done.then(() => {
      if (sending.current === mine) sending.current = { done };
    });
    return done;
  };
  /** Says whether the user has nothing to lose any more. */
  const finish = async () => {
    if (isUnsaved) {
      const isFine = fits(own);
      if (isFine ? !(await send(own)) : !takesBack) return false;
    }
    setOwn((now) => (now === own ? undefined : now));
    return true;
  };
  const asked = useUnsaved(isUnsaved, undefined, finish);
  return {
    value: own ?? held,
    onChangeText: edit,
    onFocus: () => own === undefined && edit(held),
    // The question whether to drop the text takes the focus, too.
    onBlur: () => {
      if (!asked.current?.mayDrop) void finish();
    },
  };
}
