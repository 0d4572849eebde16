import { Platform } from 'react-native';

type Key = { key: string; preventDefault(): void };

/** In a browser, lets the keyboard press what has the focus: React Native does that for plain buttons alone. */
export const pressKeys = (onPress: (() => void) | undefined, keys = ['Enter', ' ']): object | undefined =>
  Platform.OS === 'web' && onPress
    ? {
        tabIndex: 0,
        onKeyDown: (event: Key) => {
          if (!keys.includes(event.key)) return;
          event.preventDefault();
          onPress();
        },
      }
    : undefined;
