import { useIsFocused, useNavigation, usePreventRemove, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { holdScreen } from '#/platform/leaving';
import { isByApp } from '#/session/navigation';
import { mayLeave } from '#/session/sending';
import { isCovered } from '../dialogs/Layer';

/** A screen may be held for several reasons, but is left once: the same action would close the one below it, too. */
const left = new WeakSet<object>();

/**
 * Keeps the user on the screen when they go back, by its header, the phone's back key or the browser's: `onBack` is called
 * instead, with what leaves it all the same. What the app closes by itself closes.
 */
export function useBlockBack(isStaying: boolean, onBack: (leave: () => void) => void) {
  const navigation = useNavigation();
  const { name } = useRoute();
  const isShowing = useIsFocused();
  usePreventRemove(isStaying, ({ data: { action } }) => {
    const leave = () => {
      if (left.has(action)) return;
      left.add(action);
      navigation.dispatch(action);
    };
    if (isByApp()) leave();
    else onBack(leave);
  });
  useEffect(() => (isStaying && isShowing ? holdScreen(`/${name}`) : undefined), [isStaying, isShowing, name]);
}

/**
 * For what lies inside a screen, such as a card over its list: going back closes that first, once nothing is on its way
 * from there.
 */
export function useBack(onBack: () => void, isOpen = true) {
  useBlockBack(isOpen, () => {
    // A dialog or sheet goes before it.
    if (!isCovered() && mayLeave()) onBack();
  });
}
