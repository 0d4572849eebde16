import { useEffect, useRef, useState } from 'react';
import type { TextInputProps, View } from 'react-native';
import { onComposition } from '#/platform/composing';
import { useLatestCallback } from '../hooks/useLatestCallback';

/**
 * Delays `onChangeText` until an input method has finished composing: else "xuexixiaozu" would be truncated before it
 * becomes 学习小组. Meanwhile the field shows the letters. With `reportsWhileComposing` they are reported as well, for
 * searches: some keyboards compose every word.
 */
export function useComposing(
  { value, onChangeText }: Pick<TextInputProps, 'value' | 'onChangeText'>,
  reportsWhileComposing = false,
) {
  const container = useRef<View>(null);
  const isComposing = useRef(false);
  const [unconfirmedText, setUnconfirmedText] = useState<string>();
  const onEnd = useLatestCallback((text: string) => {
    isComposing.current = false;
    setUnconfirmedText(undefined);
    onChangeText?.(text);
  });
  useEffect(() => {
    const onStart = () => {
      isComposing.current = true;
    };
    return onComposition(container.current, { onStart, onEnd });
  }, [onEnd]);
  return {
    container,
    inputProps: {
      // An uncontrolled field stays uncontrolled.
      value: value === undefined ? undefined : (unconfirmedText ?? value),
      onChangeText: (text: string) =>
        isComposing.current && !reportsWhileComposing ? setUnconfirmedText(text) : onChangeText?.(text),
    },
  };
}
