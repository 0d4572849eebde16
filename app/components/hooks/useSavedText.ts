import { useRef, useState } from 'react';
import type { Tried } from '#/domain/formVersions';
import { type SharedText, saveText } from '#/flows/withOthers';
import { useUnsaved } from './useUnsaved';

type SavedText = SharedText & {
  /** what the field shows while the user writes nothing */
  held: string;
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
export function useSavedText({ held, fits = () => true, takesBack = false, ...shared }: SavedText) {
  const [own, setOwn] = useState<string>();
  /** the text that it was made from, and what has been tried since */
  const [from, setFrom] = useState<{ opened: string; tried: Tried<{ text: string }> }>({ opened: held, tried: [] });
  const saving = useRef<{ text?: string; done: Promise<boolean> }>({ done: Promise.resolve(true) });
  const isUnsaved = own !== undefined && (own !== from.opened || from.tried.length > 0);

  const edit = (text: string) => {
    if (own === undefined) setFrom({ opened: held, tried: [] });
    setOwn(text);
  };
  const send = (text: string) => {
    const { text: last, done: before } = saving.current;
    if (last === text) return before;
    const done = before.then(async () => (await saveText({ ...shared, goesOn: true }, text, from))?.success === true);
    const mine = { text, done };
    saving.current = mine;
    void done.then(() => {
      if (saving.current === mine) saving.current = { done };
    });
    return done;
  };
  /** Says whether the user has nothing to lose any more. */
  const save = async () => {
    if (isUnsaved) {
      const isFine = fits(own);
      if (isFine ? !(await send(own)) : !takesBack) return false;
    }
    setOwn((now) => (now === own ? undefined : now));
    return true;
  };
  const asked = useUnsaved(isUnsaved, undefined, save);
  return {
    value: own ?? held,
    onChangeText: edit,
    onFocus: () => own === undefined && edit(held),
    // The question whether to drop the text takes the focus, too.
    onBlur: () => {
      if (!asked.current?.mayDrop) void save();
    },
  };
}
