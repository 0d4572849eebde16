import { useIsFocused, useNavigation, usePreventRemove, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { blockBack } from '#/platform/leaving';
import { isClosedByApp } from '#/session/navigation';
import { mayLeave } from '#/session/sending';
import { isCovered } from '../dialogs/Layer';

/** Several hooks may block the same screen. Dispatching its action twice would close the screen below, too. */
const dispatchedActions = new WeakSet<object>();

/**
 * Blocks going back by the header, the phone's back key or the browser, and calls `onBack` instead; its argument leaves
 * the screen after all. What the app closes by itself isn't blocked.
 */
export function useBlockBack(isBlocked: boolean, onBack: (leave: () => void) => void) {
  const navigation = useNavigation();
  const { name } = useRoute();
  const isFocused = useIsFocused();
  usePreventRemove(isBlocked, ({ data: { action } }) => {
    const leave = () => {
      if (dispatchedActions.has(action)) return;
      dispatchedActions.add(action);
      navigation.dispatch(action);
    };
    if (isClosedByApp()) leave();
    else onBack(leave);
  });
  useEffect(() => (isBlocked && isFocused ? blockBack(`/${name}`) : undefined), [isBlocked, isFocused, name]);
}

/** For a card or panel inside a screen: going back closes that instead of the screen, unless a form is being sent. */
export function useBack(onBack: () => void, isOpen = true) {
  useBlockBack(isOpen, () => {
    // Dialogs and sheets close first.
    if (!isCovered() && mayLeave()) onBack();
  });
}
