import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { askToLeave } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { holdWindow } from '#/platform/leaving';
import { currentScreen } from '#/session/navigation';
import { mayLeave } from '#/session/sending';
import { isCovered } from '../dialogs/Layer';
import { useBlockBack } from './useBack';
import { useLatestCallback } from './useLatestCallback';

/** Many people press twice, and the second press would put the question away: so soon, it is asked again. */
const TWICE = 500;

/** What asks about the unsaved text of the screen that shows. */
const asking = new Set<(leave: () => void) => unknown>();
/** For what drops a text without leaving its screen, as another tab does: asks first where there is one. */
export function leaveText(leave: () => void) {
  const [ask = (go: () => void) => go()] = asking;
  void ask(leave);
}

/** Keeps the user in a form that is on its way. Where it has unsaved text, that asks. */
export const useSending = () =>
  useBlockBack(true, (leave) => {
    if (!asking.size && !isCovered() && mayLeave()) leave();
  });

/**
 * Asks before the user leaves a screen whose text would be lost, by its header, the phone's back key or the browser's; a
 * browser itself asks before it closes or reloads the window. What the app closes by itself closes unasked: a form that
 * was sent, or a course that is gone. A text that nobody sends by a button has a `save`, which is tried first and says
 * whether the user may go. What it gives back says `mayDrop` from the question on, until the user chooses to stay.
 */
export function useUnsaved(isUnsaved: boolean, question?: string, save?: () => Promise<boolean>) {
  const isShowing = useIsFocused();
  const asked = useRef<{ at: number; mayDrop: boolean; takeBack: () => void }>(undefined);
  const isSaving = useRef(false);
  const ask = useLatestCallback(async (leave: () => void) => {
    if (isSaving.current || !(save || mayLeave())) return;
    if (save) {
      const screen = currentScreen();
      isSaving.current = true;
      const isSaved = await withSpinner(save);
      isSaving.current = false;
      // The app may have closed it meanwhile: the way back would now lead from the one below.
      if (!screen.isOnTop()) return;
      if (isSaved) return leave();
    }
    const stay = () => {
      mine.mayDrop = false;
    };
    const mine = { at: Date.now(), mayDrop: true, takeBack: askToLeave(leave, question, stay) };
    asked.current = mine;
  });
  useBlockBack(isUnsaved, (leave) => {
    // Going back closes a dialog or sheet first.
    if (isCovered() && Date.now() - (asked.current?.at ?? 0) > TWICE) return;
    void ask(leave);
  });
  useEffect(() => {
    if (!isUnsaved || !isShowing) return;
    asking.add(ask);
    return () => void asking.delete(ask);
  }, [isUnsaved, isShowing, ask]);
  useEffect(() => (isUnsaved ? holdWindow() : undefined), [isUnsaved]);
  useEffect(() => {
    if (!isShowing) return;
    asked.current = undefined;
    // No question stays behind, above another screen.
    return () => asked.current?.takeBack();
  }, [isShowing]);
  return asked;
}
