import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { confirmLeave } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { confirmUnload } from '#/platform/leaving';
import { currentScreen } from '#/session/navigation';
import { mayLeave, unsavedPrompts } from '#/session/sending';
import { isCovered } from '../dialogs/Layer';
import { useBlockBack } from './useBack';
import { useLatestCallback } from './useLatestCallback';

/** Many people press back twice, and the second press would close the dialog: within this time it is shown again. */
const DOUBLE_PRESS_MS = 500;

/**
 * For actions that discard text without leaving the screen, such as switching tabs: asks first if there is unsaved
 * text.
 */
export function confirmDiscard(leave: () => void) {
  const [ask = (go: () => void) => go()] = unsavedPrompts;
  void ask(leave);
}

/** Blocks going back while a form is being sent. If there is unsaved text, `useUnsaved` takes care of that. */
export const useBlockBackWhileSending = () =>
  useBlockBack(true, (leave) => {
    if (!unsavedPrompts.size && !isCovered() && mayLeave()) leave();
  });

/**
 * Asks before the user leaves a screen with unsaved text, by its header, the phone's back key or the browser's;
 * browsers also ask before the window closes or reloads. What the app closes by itself closes without asking. Text
 * without a submit button has a `save`, which is tried first and resolves to whether the user may leave. The returned
 * ref says `mayDiscard` while the dialog is open, until the user chooses to stay.
 */
export function useUnsaved(isUnsaved: boolean, question?: string, save?: () => Promise<boolean>) {
  const isFocused = useIsFocused();
  const prompt = useRef<{ shownAt: number; mayDiscard: boolean; dismiss: () => void }>(undefined);
  const isSaving = useRef(false);
  const ask = useLatestCallback(async (leave: () => void) => {
    if (isSaving.current || !(save || mayLeave())) return;
    if (save) {
      const screen = currentScreen();
      isSaving.current = true;
      const isSaved = await withSpinner(save);
      isSaving.current = false;
      // If the app has closed the screen meanwhile, `leave` would close the one below it.
      if (!screen.isOnTop()) return;
      if (isSaved) return leave();
    }
    const stay = () => {
      newPrompt.mayDiscard = false;
    };
    const newPrompt = { shownAt: Date.now(), mayDiscard: true, dismiss: confirmLeave(leave, question, stay) };
    prompt.current = newPrompt;
  });
  useBlockBack(isUnsaved, (leave) => {
    // Going back closes a dialog or sheet first.
    if (isCovered() && Date.now() - (prompt.current?.shownAt ?? 0) > DOUBLE_PRESS_MS) return;
    void ask(leave);
  });
  useEffect(() => {
    if (!isUnsaved || !isFocused) return;
    unsavedPrompts.add(ask);
    return () => void unsavedPrompts.delete(ask);
  }, [isUnsaved, isFocused, ask]);
  useEffect(() => (isUnsaved ? confirmUnload() : undefined), [isUnsaved]);
  useEffect(() => {
    if (!isFocused) return;
    prompt.current = undefined;
    // Closes the dialog together with its screen.
    return () => prompt.current?.dismiss();
  }, [isFocused]);
  return prompt;
}
