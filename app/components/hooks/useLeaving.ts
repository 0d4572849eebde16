import { useCallback, useEffect, useRef } from 'react';
import type { Answer } from '#/net/answer';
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

/**
 * The same for a text that goes to the school: `save` gets it only if the user has changed it. What merely stands in the
 * field may be older than what a colleague has written since.
 */
export function useSavedText(text: string, save: (text: string) => Promise<Answer> | undefined) {
  const saved = useRef(text);
  return useLeaving(async () => {
    const before = saved.current;
    if (text === before) return;
    saved.current = text;
    const answer = await save(text);
    if (!answer?.success && saved.current === text) saved.current = before;
  });
}
