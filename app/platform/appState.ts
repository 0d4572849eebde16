import { AppState } from 'react-native';

export const isInForeground = () => AppState.currentState !== 'background';

/** Calls back whenever the app returns to the foreground. */
export function onForeground(handler: () => void) {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') handler();
  });
  return () => subscription.remove();
}
