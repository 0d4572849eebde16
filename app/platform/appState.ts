import { AppState, type AppStateStatus } from 'react-native';

export const isInForeground = () => AppState.currentState !== 'background';

const onState = (wanted: AppStateStatus) => (handler: () => void) => {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === wanted) handler();
  });
  return () => subscription.remove();
};
/** Calls back whenever the app returns to the foreground. */
export const onForeground = onState('active');
/** Calls back whenever the app goes to the background. */
export const onBackground = onState('background');
