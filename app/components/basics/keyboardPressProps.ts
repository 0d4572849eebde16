import { Platform } from 'react-native';

type KeyEvent = { key: string; preventDefault(): void };

/** Lets the keyboard press the focused element in browsers: React Native does that only for plain buttons. */
export const keyboardPressProps = (onPress: (() => void) | undefined, keys = ['Enter', ' ']): object | undefined =>
  Platform.OS === 'web' && onPress
    ? {
        tabIndex: 0,
        onKeyDown: (event: KeyEvent) => {
          if (!keys.includes(event.key)) return;
          event.preventDefault();
          onPress();
        },
      }
    : undefined;
