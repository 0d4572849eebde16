import { useRef, useState } from 'react';
import { whileSending } from '#/session/sending';
import { useIsVisible } from './useOnStale';

/**
 * Runs one submission at a time, however often the user presses: `<Button busy={busy} onPress={() => submit(…)} />`. A
 * toast tells the user if the server doesn't respond. A screen that is already closing submits nothing.
 */
export function useSubmit() {
  const [busy, setBusy] = useState(false);
  const isSubmitting = useRef(false);
  const isVisible = useIsVisible();
  const submit = async (work: () => Promise<unknown>) => {
    if (isSubmitting.current || !isVisible()) return;
    isSubmitting.current = true;
    setBusy(true);
    await whileSending(work).finally(() => {
      isSubmitting.current = false;
      setBusy(false);
    });
  };
  return { busy, submit: (work: () => Promise<unknown>) => void submit(work) };
}
