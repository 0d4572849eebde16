import { useEffect, useRef, useState } from 'react';
import type { TextInputProps, View } from 'react-native';
import { onComposing } from '#/platform/composing';
import { useLatestCallback } from '../hooks/useLatestCallback';

/**
 * The letters from which an input method still composes words are no text yet: the field shows them, and its owner hears
 * of the words once they are chosen. Else "xuexixiaozu" would be cut before it becomes 学习小组. Only a search hears of the
 * `letters`, too: many keyboards compose every word, and there these are all that somebody wants to find.
 */
export function useComposing({ value, onChangeText }: Pick<TextInputProps, 'value' | 'onChangeText'>, letters = false) {
  const around = useRef<View>(null);
  const isComposing = useRef(false);
  const [composed, setComposed] = useState<string>();
  const onEnd = useLatestCallback((text: string) => {
    isComposing.current = false;
    setComposed(undefined);
    onChangeText?.(text);
  });
  useEffect(() => {
    const onStart = () => {
      isComposing.current = true;
    };
    return onComposing(around.current, { onStart, onEnd });
  }, [onEnd]);
  return {
    around,
    field: {
      // A field that keeps its own text goes on doing so.
      value: value === undefined ? undefined : (composed ?? value),
      onChangeText: (text: string) => (isComposing.current && !letters ? setComposed(text) : onChangeText?.(text)),
    },
  };
}
