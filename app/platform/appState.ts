import { AppState } from 'react-native';

/** Calls back whenever the user returns to the app. */
export function onForeground(handler: () => void) {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') handler();
  });
  return () => subscription.remove();
}
