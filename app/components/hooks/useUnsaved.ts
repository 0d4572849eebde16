import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { askToLeave } from '#/feedback/dialog';
import { whileBusy } from '#/feedback/toast';
import { holdWindow } from '#/platform/leaving';
import { mayLeave } from '#/session/sending';
import { isCovered } from '../dialogs/Layer';
import { useStay } from './useBack';
import { useNewest } from './useNewest';

/** Many people press twice, and the second press would put the question away: so soon, it is asked again. */
const TWICE = 500;

/** What asks about the unsaved text of the screen that shows. */
const asking = new Set<(leave: () => void) => unknown>();
/** For what drops a text without leaving its screen, as another tab does: asks first where there is one. */
export function leaveText(leave: () => void) {
  const [ask = (go: () => void) => go()] = asking;
  void ask(leave);
}

/**
 * Asks before the user leaves a screen whose text would be lost, by its header, the phone's back key or the browser's; a
 * browser itself asks before it closes or reloads the window. What the app closes by itself closes unasked: a form that
 * was sent, or a course that is gone. A text that nobody sends by a button has a `save`, which is tried first and says
 * whether the user may go.
 */
export function useUnsaved(isUnsaved: boolean, question?: string, save?: () => Promise<boolean>) {
  const isShowing = useIsFocused();
  const asked = useRef<{ at: number; takeBack: () => void }>(undefined);
  const isSaving = useRef(false);
  const ask = useNewest(async (leave: () => void) => {
    if (isSaving.current || !(save || mayLeave())) return;
    if (save) {
      isSaving.current = true;
      const isSaved = await whileBusy(save);
      isSaving.current = false;
      if (isSaved) return leave();
    }
    asked.current = { at: Date.now(), takeBack: askToLeave(leave, question) };
  });
  useStay(isUnsaved, (leave) => {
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
  // No question stays behind, above another screen.
  useEffect(() => (isShowing ? () => asked.current?.takeBack() : undefined), [isShowing]);
}
