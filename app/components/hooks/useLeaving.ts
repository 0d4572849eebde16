import { useCallback, useEffect, useRef } from 'react';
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
