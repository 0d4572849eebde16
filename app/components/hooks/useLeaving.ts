import { useCallback, useEffect, useRef, useState } from 'react';
import { type SharedText, saveText } from '#/flows/withOthers';
import { useNewest } from './useNewest';

/**
 * For a text that is saved when the user leaves its field: `<CustomInput {...useLeaving(save)} />`. Closing the screen
 * from inside the field counts as leaving it, and only once.
 */
export function useLeaving(leave: () => void) {
  const isInside = useRef(false);
  const newest = useNewest(leave);
  const onBlur = useCallback(() => {
    if (!isInside.current) return;
    isInside.current = false;
    newest();
  }, [newest]);
  useEffect(() => onBlur, [onBlur]);
  const onFocus = () => {
    isInside.current = true;
  };
  return { onFocus, onBlur };
}

type SavedText = SharedText & {
  /** what the field shows while the user writes nothing */
  held: string;
  /** Tells the user what is wrong; nothing is sent then. */
  fits?: (text: string) => boolean;
  /** A text that doesn't fit gives way to what holds. */
  takesBack?: boolean;
};

/**
 * The same for a text that goes to the school: `<CustomInput {...useSavedText({ … })} />`. It stands still while somebody
 * is in the field, and follows colleagues else. What wasn't changed isn't sent, and what could not be stored stays in its
 * field, to be saved once more.
 */
export function useSavedText({ held, fits = () => true, takesBack = false, ...shared }: SavedText) {
  const [own, setOwn] = useState<string>();
  const versions = useRef<string[]>([]);
  const saves = useRef<Promise<unknown>>(Promise.resolve());
  const edit = (text: string) => {
    if (own === undefined) versions.current = [held];
    setOwn(text);
  };
  const { onFocus, onBlur } = useLeaving(async () => {
    if (own === undefined) return;
    const letGo = () => setOwn((now) => (now === own ? undefined : now));
    const from = versions.current;
    if (from.length === 1 && own === from[0]) return letGo();
    if (!fits(own)) return takesBack ? letGo() : undefined;
    versions.current = [...from, own];
    const save = saves.current.then(() => saveText(shared, own, from));
    saves.current = save;
    if ((await save)?.success) letGo();
  });
  const enter = () => {
    if (own === undefined) edit(held);
    onFocus();
  };
  return { value: own ?? held, onChangeText: edit, onFocus: enter, onBlur };
}
